local offers = require "pictures.offer_look"
offers.pack{colour = "#D9622B", accent = "#5A8F29", icon = {emojiAt("🌵", 50, 50, 70)}, art = offers.heap(emojiAt("🌵", 280, 200, 300))}
