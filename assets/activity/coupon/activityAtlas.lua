local offers = require "pictures.offer_look"
local function ticket(x, y, w, turn) return {"offer/ticket", x, y, w, w * .52, {stub = w * .24, words = "%"}, turn} end
eventLook{colour = "#D6337A", accent = "#7A2FD0", icon = {ticket(50, 50, 84, -14)}, art = offers.heap{
    ticket(290, 150, 250, 10), {"store/treasure", 280, 256, 320, 266, {things = {"coin", "bolt", "gem"}, colour = pink}},
    ticket(116, 236, 170, -24), ticket(446, 236, 170, 22)}}
sprite("coupon_ticket", 490, 130, "offer/ticket", {stub = 160}, {density = 1.5})
sprite("coupon_banner", 560, 66, "offer/ticket", {}, {density = 1.5})
sprite("coupon_large", 480, 160, "offer/ticket", {stub = 246}, {density = 1.5})
