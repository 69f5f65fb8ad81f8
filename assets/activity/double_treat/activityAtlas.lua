local offers = require "pictures.offer_look"
offers.tiers("double_treat", {colour = "#E0489A", accent = "#1F8A8A", icon = {emojiAt("🍧", 50, 50, 70)}, art = offers.heap(emojiAt("🍧", 280, 200, 300))})
