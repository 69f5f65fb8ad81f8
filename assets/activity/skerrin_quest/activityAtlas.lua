local function symbol(id, x, y, size, turn) return {"quest/symbol", x, y, size, size, {colour = id}, turn} end
local function part(name, w, h, about, extra) sprite(name, w, h, "quest/part", about, extra or {density = 1.5}) end

eventLook{
    colour = "#B5402A", accent = "#1F8A8A",
    icon = {symbol(2103, 50, 50, 70)},
    art = {symbol(2100, 280, 170, 310), symbol(2102, 96, 270, 160, -12), symbol(2103, 466, 270, 160, 12), {"captain", 280, 256, 236, 260}},
}

-- The cabin and the machine
sprite("quest_cabin", 860, 1500, "quest/cabin", {}, {density = 1})
part("quest_lantern", 140, 310, {part = "lantern"})
part("quest_cabinet", 640, 960, {part = "cabinet"}, {density = 1.2})
part("quest_scroll", 580, 128, {part = "scroll"})
part("quest_plaque", 96, 96, {part = "plaque"}, {border = 32})
sprite("quest_hoard", 180, 130, "hoard")
sprite("quest_reel", 138, 320, "reel", {}, {density = 1})
sprite("quest_reel_shade", 16, 320, "reel", {shade = true}, {density = 1})
sprite("quest_line", 96, 96, "neon", {thick = 8, inside = .1, radius = 10}, {border = 30})
sprite("quest_line_pointer", 34, 44, "pointer")
for name, plus in pairs{add = true, minus = false} do
    part("skerrin_quest_btn_" .. name, 84, 84, {part = "sign", colour = green, plus = plus})
    part("skerrin_quest_btn_" .. name .. "2", 84, 84, {part = "sign", colour = grey, plus = plus})
end
for name, about in pairs{
    back = {part = "ring"}, front = {part = "front"}, normal = {part = "dome", colour = "#F0282F"}, auto = {part = "dome", colour = "#45BE1B"},
} do
    sprite("quest_spin_" .. name, 340, 200, "spin", about, {density = 1.2})
end
sprite("quest_spin_words", 230, 34, "spin", {part = "words"})
sprite("quest_spin_hold", 384, 236, "neon", {colour = "#7CFF3A", thick = 18, oval = true}, {density = .7})

-- The bonus wheel and the big win
sprite("quest_wheel_face", 520, 520, "daily/wheel", {count = 8, rich = true, fields = {"#F2A814", "#1F8A8A", "#C8362A", "#2F6FD0"}}, {density = 1.3})
sprite("quest_wheel_rim", 600, 600, "island/fair", {part = "rim"}, {density = 1.2})
sprite("quest_wheel_lights", 600, 600, "island/fair", {part = "lights"}, {density = .7})
sprite("quest_wheel_pointer", 72, 96, "island/fair", {part = "pointer"})
sprite("quest_big_win", 560, 420, "event/collage", {lifted = true, things = {
    {"captain", 280, 140, 236, 260}, {"ribbon", 280, 320, 550, 170, {colour = red}},
}}, {density = 1.3})

-- The pay table and the treasure map
part("quest_paper", 590, 826, {part = "map"}, {density = 1})
part("quest_map", 590, 826, {part = "map", route = "M105 735 L265 745 L425 715 L485 595 L325 585 L165 565 L105 435 L245 425 L375 415 L490 355"}, {density = 1.3})
for name, colour in pairs{current = gold, passed = green, unlock = "#C9A876"} do
    part("skerrin_quest_stage_" .. name, 100, 56, {part = "stop", colour = colour})
end
sprite("skerrin_quest_golden_card", 72, 94, "card", {colour = gold})
