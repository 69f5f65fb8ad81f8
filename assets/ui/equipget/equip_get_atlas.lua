-- The three equipment chests and the random box that has no pictures of its own, shut and open.
for name, pair in pairs{wooden = {"#B9763C", gold}, golden = {"#F2B01E", red}, magical = {purple, gold}, box = {"#16B8A6", gold}} do
    for _, state in ipairs{"close", "open"} do
        sprite(("equip_get_%s_%s"):format(name, state), 160, 160, "bigchest", {colour = pair[1], band = pair[2], open = state == "open"}, {density = 3})
    end
end
sprite("equip_get_entrance", 104, 108, "entrance", {colour = "#1FC7A8", shape = "cannon"})
