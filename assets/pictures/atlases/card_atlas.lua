-- Around the collectable cards. The cards' own pictures come with their sets.
local sets = {orange = yellow, blue = blue, green = green, teal = "#1FC7A8", red = red, yellow = "#F7C21B", purple = purple, pink = pink}
for name, colour in pairs(sets) do
    sprite("title_bg_" .. name, 300, 78, "ribbon", {colour = colour})
    sprite("wild_card_" .. name, 220, 60, "bar", {colour = colour})
    sprite("season_card_banner_" .. name, 300, 78, "ribbon", {colour = dark(colour, 0.15)})
    sprite("card_frame_" .. name, 120, 150, "cardframe", {colour = colour}, {border = 26})
end
sprite("card_frame", 120, 150, "cardframe", {colour = "#7FB2EA"}, {border = 26})
sprite("card_frame_gold", 120, 150, "cardframe", {colour = gold}, {border = 26})
sprite("card_back", 130, 168, "card", {colour = blue})
sprite("season_card_back", 130, 168, "card", {colour = purple, star = pink})
sprite("card_empty", 130, 168, "card", {colour = "#A9B8CE", symbol = "❔"})
sprite("card_star", 36, 36, "star")
sprite("card_star_off", 36, 36, "star", {colour = "#B9C3D6"})
sprite("get_card_pack_pet_exp", 64, 64, "items/potion")
sprite("get_card_pack_pet_food", 64, 64, "items/drumstick")
for i, colour in ipairs{"#B9763C", "#F2B01E", purple, pink, "#1FC7A8"} do sprite("CardPack" .. i, 110, 110, "pack", {colour = colour}) end
