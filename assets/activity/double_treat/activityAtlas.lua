local offers = require "pictures.offer_look"
local gift = offers.gift
offers.tiers("double_treat", {
    colour = "#E0489A", accent = "#1F8A8A", tile = {550, 260}, locked = {"#8A62D8"},
    icon = {gift(36, 44, 46, blue, gold, -10), gift(64, 54, 46, green, pink, 10)},
    art = offers.heap{gift(170, 230, 250, blue, gold, -10), gift(392, 230, 250, green, pink, 10)},
})
