local offers = require "pictures.offer_look"
local thing = offers.thing
eventLook{colour = "#2FA84A", accent = "#2F6FD0", icon = {thing("bolt", 50, 48, 72, {colour = gold})}, art = offers.heap{
    thing("bolt", 150, 170, 190, {colour = gold}, -24), thing("bolt", 414, 170, 190, {colour = gold}, 16),
    thing("bolt", 284, 120, 230, {colour = gold}), {"store/treasure", 280, 256, 320, 266, {things = {"bolt"}, colour = green}}}}
