-- The pets, what they eat and what they can do.
for id, pet in ipairs{{"🦜", green}, {"🦈", blue}, {"🐢", "#1FC7A8"}} do
    sprite("pet_" .. id, 200, 188, "symbol", {symbol = pet[1]}, {density = 1.5})
    sprite("pet_icon_" .. id, 80, 80, "avatar", {symbol = pet[1], colour = pet[2]})
    sprite("pet_egg_icon" .. id, 80, 80, "egg", {colour = light(pet[2], 0.75), spot = pet[2]})
end
for name, symbol in pairs{raid = "💰", attack = "💥", shield = "🛡️"} do
    sprite("pet_skill_" .. name, 68, 64, "symbol", {symbol = symbol})
end
sprite("pet_btn_green", 200, 88, "button", {colour = green}, {border = 40})
sprite("pet_btn_gray", 200, 88, "button", {colour = grey}, {border = 40})
sprite("pet_icon_food", 68, 64, "symbol", {symbol = "🍖"})
sprite("pet_icon_free_food", 68, 64, "symbol", {symbol = "🍎"})
sprite("pet_icon_free_food_gray", 68, 64, "faded", {symbol = "🍎"})
sprite("pet_icon_exp", 68, 64, "symbol", {symbol = "🧪"})
sprite("pet_heart", 68, 64, "symbol", {symbol = "❤️"})
