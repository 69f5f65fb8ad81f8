local offers = require "pictures.offer_look"
offers.pack{colour = "#2F6FD0", accent = "#F2474B", icon = {emojiAt("⚓", 50, 50, 70)}, art = offers.heap(emojiAt("⚓", 280, 200, 300))}
