require "pictures.event_look"

eventLook{colour = purple, accent = "#E5342F", icon = {{"pass/badge", 50, 48, 92, 92}}}

local function collage(name, w, h, things) sprite(name, w, h, "event/collage", {things = things, lifted = true}, {density = 1.5}) end

sprite("pass_badge", 128, 128, "pass/badge")
sprite("pass_head", 640, 390, "pass/head", {}, {density = 1.2})
sprite("pass_rules", 632, 944, "event/poster", {colour = "#5A2CB8"}, {density = 1})
sprite("pass_vault", 600, 720, "event/poster", {colour = "#5A2CB8"}, {density = 1})
sprite("pass_lanes", 1152, 203, "pass/lanes", {}, {density = 1})
sprite("pass_mark", 16, 16, function() return '<rect width="16" height="16" fill="#25135F"/><rect y="4" width="16" height="8" fill="#FFE14D"/>' end)
sprite("pass_stud", 84, 84, "pass/stud", {rim = grey, colour = "#56628C"})
sprite("pass_stud_reached", 84, 84, "pass/stud", {rim = gold, colour = purple})
sprite("pass_padlock", 72, 72, "pass/padlock")
sprite("pass_padlock_body", 72, 72, "pass/padlock", {part = "body"})
sprite("pass_padlock_shackle", 72, 72, "pass/padlock", {part = "shackle"})
sprite("pass_safe", 300, 300, "pass/safe", {}, {density = 1.5})
sprite("pass_ring", 96, 96, function() return '<circle cx="48" cy="48" r="44" fill="none" stroke="#FFF3B0" stroke-width="6"/>' end)

local treasure = {
    {"chest", 110, 130, 130, 130, {colour = purple}, -10}, {"gift", 392, 130, 120, 120, {colour = red, band = gold}, 10},
    {"bolt", 168, 66, 76, 76, {}, -18}, {"gem", 336, 66, 66, 66, {}, 14},
    {"pass/badge", 250, 100, 190, 190},
    scattered("coin", {{40, 170, 48}, {180, 172, 44}, {322, 174, 44}, {462, 170, 48}}),
}
collage("battle_pass_box", 500, 210, treasure)
sprite("battle_pass_title2", 500, 100, "ribbon", {colour = yellow}, {density = 1.5})
sprite("battle_pass_box_icon", 80, 80, "chest", {colour = "#16B8A6"}, {drawn = 100})
sprite("battle_pass_activity_item_icon", 80, 80, "items/ticket", {}, {drawn = 100})

-- The quests, by their type
local paw = {"items/paw", 54, 54, 38, 38}
local function whole(shape, arguments) return {shape, 38, 37, 66, 66, arguments} end
for type, things in ipairs{
    {whole("bomb")}, {whole("bomb"), paw}, {emojiAt("⛏️", 38, 37, 64)}, {emojiAt("⛏️", 38, 37, 64), paw}, {whole("bolt")},
    {emojiAt("🏝️", 38, 37, 66)}, {emojiAt("📣", 38, 37, 62)}, {emojiAt("💌", 38, 37, 62)}, {emojiAt("🎁", 38, 37, 62)},
    {whole("items/mallet")}, {emojiAt("🃏", 38, 37, 64, 10)}, {whole("items/drumstick")},
} do
    collage("battle_pass_quest" .. type - 1, 76, 76, things)
end
