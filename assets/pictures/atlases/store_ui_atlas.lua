-- What the store sells, from a handful to a chest full.
for size = 1, 6 do
    for name, thing in pairs{coins = "coin", spins = "bolt", gems = "gem"} do
        sprite(("store_icon_%s%d"):format(name, size), 140, 130, "pile", {thing = thing, size = size})
    end
    sprite("store_icon_pet" .. size, 110, 104, "symbol", {symbol = ({"🍎", "🍖", "🥩", "🧪", "⚗️", "🔮"})[size]})
end
for name, colour in pairs{wooden = "#B9763C", golden = "#F2B01E", magical = purple} do
    sprite("card_" .. name .. "_chest", 120, 120, "pack", {colour = colour})
end
for name, colour in pairs{small = "#B9763C", medium = "#F2B01E", large = purple} do
    sprite("equip_" .. name .. "_chest", 120, 120, "chest", {colour = colour, band = name == "medium" and red or gold})
end
sprite("store_popular", 132, 44, "flag", {colour = purple, text = "POPULAR"})
sprite("store_bestoffer", 132, 44, "flag", {colour = red, text = "BEST OFFER"})
sprite("store_pet_food", 300, 78, "ribbon", {colour = yellow})
sprite("store_pet_food_exp", 300, 78, "ribbon", {colour = green})
sprite("store_awning", 160, 64, "awning")
