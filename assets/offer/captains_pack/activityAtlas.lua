local offers = require "pictures.offer_look"
local thing = offers.thing
eventLook{colour = "#2F6FD0", accent = "#E5342F", icon = {{"captain", 50, 48, 70, 77}}, art = offers.heap{
    thing("spinner", 400, 170, 230, {}, 14), {"captain", 210, 196, 300, 330},
    {"store/treasure", 390, 284, 240, 200, {things = {"coin", "gem", "coin"}}}}}
