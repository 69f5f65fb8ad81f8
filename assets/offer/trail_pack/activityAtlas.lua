local offers = require "pictures.offer_look"
local thing = offers.thing
eventLook{colour = "#F2803B", accent = "#C4372B", icon = {thing("items/horseshoe", 50, 48, 66)}, art = offers.heap{
    {"journey/wayside", 110, 220, 150, 250, {part = "cactus"}}, {"journey/wayside", 456, 236, 126, 210, {part = "cactus"}},
    thing("items/horseshoe", 280, 190, 290), scattered("items/horseshoe", {{170, 316, 110, -22}, {390, 316, 110, 22}})}}
