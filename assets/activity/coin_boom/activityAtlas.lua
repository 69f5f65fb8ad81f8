local looks = require "pictures.boost_looks"
eventLook(looks.coin_boom)

-- The spin button while the boom lasts
for name, about in pairs{
    spin_back = {part = "ring", colour = purple}, spin_front = {part = "front", colour = purple},
    spin_button_normal = {part = "dome", colour = "#FF9A0F"}, spin_button_click_green = {part = "dome", colour = "#45BE1B"},
} do
    sprite("coin_boom_" .. name, 340, 200, "spin", about, {density = 1.5})
end
sprite("coin_boom_spin_button_words", 230, 34, "spin", {part = "words", colour = dark(purple)})

sprite("source_attack", 76, 76, "cannon", {level = 1}, {drawn = 128})
sprite("source_raid", 76, 76, "shovel", {level = 1}, {drawn = 128})
