-- What the store sells, from a handful to a chest full.
for size = 1, 6 do
    for name, thing in pairs{coins = "coin", spins = "bolt", gems = "gem"} do
        sprite(("store_icon_%s%d"):format(name, size), 140, 130, "pile", {thing = thing, size = size}, {density = size == 4 and 2.6 or 1.8})
    end
    local pet = size <= 3 and {thing = "items/drumstick", size = size} or {thing = "items/potion", size = size}
    sprite("store_icon_pet" .. size, 140, 130, "pile", pet, {density = size == 4 and 2.6 or 1.5})
end
for name, look in pairs{wooden = {"#B9763C", "#C9D2E0"}, golden = {"#F2B01E", red}, magical = {purple, gold}} do
    local chest = {colour = look[1], band = look[2]}
    sprite("card_" .. name .. "_chest", 120, 120, "cards/chest", chest)
    sprite("card_" .. name .. "_chest_big", 240, 240, "cards/chest", chest, {density = 1.4})
end
for name, colour in pairs{small = "#B9763C", medium = "#F2B01E", large = purple} do
    local band = name == "medium" and red or gold
    sprite("equip_" .. name .. "_chest_open", 300, 250, "store/treasure", {colour = colour, band = band, things = {"cannon", "shovel", "bomb"}}, {density = 1.2})
end
sprite("store_popular", 132, 44, "flag", {colour = purple, text = ""})
sprite("store_bestoffer", 132, 44, "flag", {colour = red, text = ""})
sprite("store_video", 80, 80, "store/video", {}, {density = 2})
sprite("store_burst", 150, 150, "burst", {colour = red})

-- The stall: its roof, wall, shelves and counter, a ribbon over each section, and the cards that the goods stand on
sprite("store_awning", 660, 150, "store/canopy", {}, {density = 1.3})
sprite("store_wall", 640, 8, "store/planks", {colour = "#1F6F9C"}, {density = 1})
sprite("store_post", 30, 8, "store/post")
sprite("store_shelf", 640, 56, "store/shelf", {}, {density = 1.3})
sprite("store_counter", 640, 130, "store/counter", {}, {density = 1.3})
for name, colour in pairs{spins = blue, coins = yellow, gems = purple, card_chests = pink, equip_chests = "#16B8A6", pet_food_exp = green} do
    sprite("store_" .. name, 440, 84, "ribbon", {colour = colour}, {density = 1.3})
    sprite("store_card_" .. name, 200, 270, "store/goods_card", {colour = colour}, {density = 1.3})
end

-- Its entrances in the top bar
sprite("store_first_charge", 98, 102, "entrance", {colour = red, shape = "bigchest"})
sprite("store_video_coins", 104, 108, "entrance", {colour = blue, shape = "coin"})
sprite("store_video_spins", 104, 108, "entrance", {colour = blue, shape = "bolt"})
