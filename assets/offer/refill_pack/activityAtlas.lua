local offers = require "pictures.offer_look"
offers.pack{colour = "#6A3FD0", accent = "#45BE1B", icon = {emojiAt("🎰", 50, 50, 70)}, art = offers.heap(emojiAt("🎰", 280, 200, 300))}
