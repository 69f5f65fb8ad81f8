-- The boxes of the milestones, from the first to the last of a month.
for i, colour in ipairs{"#B9763C", blue, "#1FC7A8", purple, "#F2B01E"} do
    sprite("dailybonus_box" .. i, 72, 72, "chest", {colour = colour}, {drawn = 100})
    sprite(("dailybonus_box%d_open"):format(i), 72, 72, "chest", {colour = colour, open = true}, {drawn = 100})
end
sprite("dailybonus_shore", 528, 160, "social/shore")
sprite("dailybonus_light", 220, 220, "ringlight", {}, {density = 1})

require "pictures.event_look"
sprite("dailybonus_today", 64, 64, "cell", {colour = "#B6F07A"}, {border = 24})
sprite("dailybonus_crown", 520, 170, "event/collage", {lifted = true, things = {
    scattered("coin", {{110, 140, 64, -15}, {160, 118, 60, 10}, {410, 140, 64, 14}}), scattered("bolt", {{366, 104, 92, 16}}),
    {"gem", 70, 150, 54, 54, {}, -12}, emojiAt("☀️", 200, 96, 104, -12), {"gift", 284, 92, 140, 140, {colour = red, band = gold}, 6},
    scattered("sparkle", {{120, 66, 40}, {430, 70, 46}})}}, {density = 1.5})
sprite("welcome_back_art", 440, 250, "event/collage", {lifted = true, things = {
    emojiAt("⛵", 78, 180, 130, -6), {"captain", 220, 124, 216, 238}, emojiAt("👋", 352, 112, 100, 24),
    scattered("sparkle", {{110, 60, 44}, {400, 196, 40}})}}, {density = 1.5})
