require "pictures.event_look"

local function speeding(x, y, size, colour, turn)
    return {"event/collage", x, y, 0, 0, {things = {{"race/wake", -size * .62, 0, size * .9, size * .75},
                                                     {"race/boat", 0, 0, size, size * .57, {colour = colour}}}}, turn}
end

eventLook{
    colour = "#17A5E6", accent = "#E5342F",
    icon = {emojiAt("🏁", 62, 30, 46, 12), {"race/boat", 48, 56, 84, 48, {colour = red}, -28}},
    art = {emojiAt("🏁", 450, 100, 170, 14), emojiAt("🏆", 280, 96, 170), speeding(160, 190, 150, yellow, -20),
           speeding(450, 270, 150, green, -20), speeding(300, 256, 250, red, -20)},
}

sprite("symbol_activity", 128, 128, "race/lifebuoy")
sprite("symbol_activity_blur", 128, 186, "blurred", {shape = "race/lifebuoy"}, {density = 1})

sprite("race_course", 900, 1440, "race/course", {middle = 810}, {density = 1})
sprite("race_stage", 620, 860, "event/poster", {colour = "#17A5E6"}, {density = 1})
sprite("race_jetty", 128, 762, "race/jetty", {}, {density = 1.2})
sprite("race_finish", 36, 730, "race/chequers", {}, {density = 1})
sprite("race_wake", 120, 96, "race/wake")
for seat, colour in ipairs{red, yellow, green, purple, pink} do
    sprite("race_boat" .. seat - 1, 130, 74, "race/boat", {colour = colour})
end
for place, metal in ipairs{gold, "#C3CEE3", "#DB8A4A"} do
    sprite("boat_race_" .. place, 84, 84, "race/medal", {colour = metal, place = place})
    sprite("boat_race_box" .. place, 110, 110, "gift", {colour = ({red, blue, green})[place], band = metal}, {drawn = 100})
end
sprite("race_attack", 76, 76, "bomb", {}, {drawn = 100})
sprite("race_raid", 76, 76, "symbol", {symbol = "⛏️"})
