require "pictures.event_look"

local art = {{"event/burst", 280, 215, 500, 380, {colour = "#3FD0FF"}}}
for _, card in ipairs{{-2, green, "🐢"}, {2, red, "🦜"}, {-1, purple, "🐙"}, {1, pink, "🐬"}, {0, gold, "👑"}} do
    local turn = card[1] * 24
    table.insert(art, {"card", 280 + 230 * math.sin(math.rad(turn)), 335 - 230 * math.cos(math.rad(turn)), 124, 168,
                       {colour = card[2], symbol = card[3]}, turn})
end
table.insert(art, {"chest", 280, 278, 240, 220, {open = true, colour = purple}})
table.insert(art, scattered("sparkle", {{60, 70, 60}, {500, 66, 54}, {140, 310, 50}, {430, 316, 56}}))

eventLook{
    colour = "#2A6CEB", accent = "#FF8A1C", art = art,
    icon = {{"card", 32, 52, 42, 56, {colour = pink}, -22}, {"card", 68, 52, 42, 56, {colour = green}, 22},
            {"card", 50, 46, 48, 64, {colour = gold, star = red}}},
}
