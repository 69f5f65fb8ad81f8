local offers = require "pictures.offer_look"
offers.pack{colour = "#C2349A", accent = "#F29A14", icon = {emojiAt("🎉", 50, 50, 70)}, art = offers.heap(emojiAt("🎉", 280, 200, 300))}
