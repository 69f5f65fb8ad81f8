require "pictures.event_look"

local function egg(kind, x, y, size, turn) return {"collect/painted_egg", x, y, size, size, {kind = kind}, turn} end

eventLook{
    colour = "#58B947", accent = pink,
    icon = {egg(2, 32, 54, 54, -18), egg(3, 68, 54, 54, 18), egg(1, 50, 52, 68)},
    art = {{"event/burst", 280, 215, 470, 370, {colour = gold}}, emojiAt("🐰", 280, 170, 230), egg(2, 120, 270, 150, -20),
           egg(4, 440, 270, 150, 20), egg(1, 220, 310, 120, -8), egg(5, 340, 310, 120, 8)},
}
for kind, colour in ipairs{pink, blue, green, purple, red} do
    sprite("egg_raids_egg" .. kind, 80, 80, "collect/painted_egg", {kind = kind})
    sprite("egg_raids_egg" .. kind .. "_big", 128, 128, "collect/painted_egg", {kind = kind})
    local gifts = {{"bolt", 50, 42, 44, 44, {colour = gold}}, {"coin", 30, 50, 30, 30}, {"coin", 70, 50, 30, 30},
                   {"gem", 34, 34, 26, 26}, {"star", 66, 32, 30, 30}}
    sprite("egg_raids_box" .. kind .. "_big", 240, 240, "collect/basket",
           {colour = colour, gifts = {table.unpack(gifts, 1, kind)}}, {density = 1.5})
end
sprite("egg_raids_arrow", 64, 64, "arrow", {colour = yellow})
sprite("egg_raids_arrow_grey", 64, 64, "arrow", {colour = grey})
sprite("egg_nest", 112, 56, "collect/nest")
sprite("egg_meadow", 630, 960, "collect/meadow", {}, {density = 1.2})
sprite("egg_clearing", 550, 700, "collect/meadow", {}, {density = 1.2})
sprite("egg_bunny", 136, 128, "symbol", {symbol = "🐇"})
sprite("egg_chick", 136, 128, "symbol", {symbol = "🐣"})
sprite("egg_raid", 100, 100, "chest", {colour = wood})
sprite("egg_info", 68, 68, "infobadge", {}, {drawn = 40, density = 2})
