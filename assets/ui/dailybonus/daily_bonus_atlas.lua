-- The boxes of the milestones, from the first to the last of a month.
for i, colour in ipairs{"#B9763C", blue, "#1FC7A8", purple, "#F2B01E"} do
    sprite("dailybonus_box" .. i, 72, 72, "chest", {colour = colour}, {drawn = 100})
    sprite(("dailybonus_box%d_open"):format(i), 72, 72, "chest", {colour = colour, open = true}, {drawn = 100})
end
sprite("dailybonus_light", 220, 220, "ringlight", {}, {density = 1})
