require "pictures.event_look"

eventLook{
    colour = "#38B6FF", accent = "#E5342F",
    icon = {emojiAt("⛵", 48, 50, 74), {"event/pennant", 34, 22, 40, 28}},
}

sprite("rush_sea", 620, 900, "event/rush_sea", {}, {density = 1.2})
sprite("rush_rope", 16, 750, "event/rope", {colour = "#C9B391"}, {density = 1.2})
sprite("rush_rope_climbed", 22, 750, "event/rope", {colour = gold}, {density = 1.2})
sprite("rush_flag", 94, 66, "event/pennant")
for number, place in ipairs{{"🏝️", "#57C4FF"}, {"🌋", "#FFB36B"}, {"🗻", "#B79BFF"}, {"🏰", "#FF8FBC"}} do
    sprite("rush_island" .. number, 112, 112, "event/collage",
           {things = {{"event/medallion", 56, 56, 112, 112, {colour = place[2]}}, emojiAt(place[1], 56, 52, 66)}})
end
