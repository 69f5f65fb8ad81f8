local offers = require "pictures.offer_look"
local thing = offers.thing
offers.tiers("pick_one", {
    colour = "#4A4FC8", accent = "#F29A14", tile = {550, 190}, locked = {"#6A6FC8"},
    icon = {thing("bigchest", 50, 48, 70, {colour = purple})},
    art = offers.heap{thing("bigchest", 126, 270, 190, {}, -8), thing("bigchest", 434, 270, 190, {colour = red}, 8),
                      thing("bigchest", 280, 220, 280, {colour = purple, open = true})},
})
