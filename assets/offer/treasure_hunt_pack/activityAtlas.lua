local offers = require "pictures.offer_look"
offers.pack{colour = "#B9772A", accent = "#1F8A8A", icon = {emojiAt("🔨", 50, 50, 70)}, art = offers.heap(emojiAt("🔨", 280, 200, 300))}
