for name, look in pairs{wooden = {"#B9763C", "#C9D2E0"}, golden = {"#F2B01E", red}, magical = {purple, gold}} do
    sprite("card_chest_" .. name .. "_close", 160, 160, "bigchest", {colour = look[1], band = look[2]}, {density = 3})
    sprite("card_chest_" .. name .. "_open", 160, 160, "bigchest", {colour = look[1], band = look[2], open = true, cards = true}, {density = 3})
end
sprite("card_chest_season_close", 160, 160, "cards/sealedpack", {colour = "#1FC7A8"}, {density = 3})
sprite("card_chest_season_open", 160, 160, "cards/sealedpack", {colour = "#1FC7A8", open = true}, {density = 3})
