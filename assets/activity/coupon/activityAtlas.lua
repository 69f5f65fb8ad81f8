local offers = require "pictures.offer_look"
local function ticket(x, y, w, turn) return {"offer/ticket", x, y, w, w * .52, {stub = w * .24, words = "%"}, turn} end
eventLook{colour = "#D6337A", accent = "#7A2FD0", icon = {ticket(50, 50, 84, -14)}, art = offers.heap(ticket(280, 200, 380, -8))}
sprite("coupon_ticket", 490, 130, "offer/ticket", {stub = 160}, {density = 1.5})
sprite("coupon_banner", 560, 66, "offer/ticket", {}, {density = 1.5})
