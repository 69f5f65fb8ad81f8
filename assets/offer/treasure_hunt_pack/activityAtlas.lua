local offers = require "pictures.offer_look"
local thing = offers.thing
eventLook{colour = "#14899A", accent = "#C2410C", icon = {thing("items/mallet", 50, 48, 70)}, art = offers.heap{
    {"collect/jar", 130, 256, 170, 180, {kind = 2}, -10}, {"collect/jar", 434, 256, 170, 180, {kind = 4}, 10},
    {"collect/jar", 280, 266, 200, 212, {kind = 1}}, thing("items/mallet", 320, 124, 220, {}, -12)}}
