local offers = require "pictures.offer_look"
offers.tiers("pick_one", {colour = "#4A4FC8", accent = "#F29A14", icon = {emojiAt("🎁", 50, 50, 70)}, art = offers.heap(emojiAt("🎁", 280, 200, 300))})
