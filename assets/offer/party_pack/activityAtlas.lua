local offers = require "pictures.offer_look"
local gift = offers.gift
local function balloon(x, y, colour, turn) return {"offer/balloon", x, y, 110, 210, {colour = colour}, turn} end
eventLook{colour = "#C2349A", accent = "#F29A14", icon = {gift(50, 48, 66, blue)}, art = offers.heap{
    balloon(170, 130, green, -16), balloon(396, 124, red, 14), balloon(466, 180, gold, 26), balloon(104, 186, blue, -28),
    gift(280, 226, 260, blue), gift(150, 306, 130, green, pink, -10), gift(412, 306, 130, purple, gold, 10)}}
