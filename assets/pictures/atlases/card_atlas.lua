-- Around the collectable cards. The cards' own pictures come with their sets.
for name, colour in pairs(require "cards.colours") do
    sprite("title_bg_" .. name, 440, 104, "ribbon", {colour = colour}, {density = 1.3})
    sprite("wild_card_" .. name, 96, 76, "button", {colour = colour, radius = 20}, {border = 28})
    sprite("season_card_banner_" .. name, 300, 78, "ribbon", {colour = dark(colour, 0.15)}, {density = 1.2})
end

local gem = "#3FE0E8"
sprite("card_face", 200, 250, "cards/face", {colour = "#7FB2EA"})
sprite("card_face_gold", 200, 250, "cards/face", {colour = gold, shine = true})
sprite("card_face_gem", 200, 250, "cards/face", {colour = gem, shine = true})
sprite("card_back", 200, 250, "cards/back", {colour = blue})
sprite("season_card_back", 200, 250, "cards/back", {colour = purple, emblem = "gem"})
for name, colour in pairs{golden_frame = gold, season_gold_frame = "#FFB52E", season_gem_frame = gem} do
    sprite(name, 200, 250, "cards/rim", {colour = colour}, {density = 1.2})
end
sprite("card_empty", 130, 168, "card", {colour = "#A9B8CE", symbol = "❔"})
sprite("card_fan", 200, 170, "event/collage", {things = {{"cardfan", 100, 80, 150, 140}}}, {density = 2})

sprite("card_set_blank", 180, 216, "cards/cover", {colour = grey}, {density = 1})
sprite("card_book", 160, 160, "cards/book", {colour = "#B0452F"}, {border = 70})
sprite("card_seal", 96, 96, "cards/seal")
sprite("get_card_pack_pet_exp", 96, 96, "items/potion")
sprite("get_card_pack_pet_food", 96, 96, "items/drumstick")
