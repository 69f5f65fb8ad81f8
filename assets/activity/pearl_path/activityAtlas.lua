local offers = require "pictures.offer_look"
offers.tiers("pearl_path", {colour = "#1F8AB8", accent = "#FF6FA8", icon = {emojiAt("🐚", 50, 50, 70)}, art = offers.heap(emojiAt("🐚", 280, 200, 300))})
