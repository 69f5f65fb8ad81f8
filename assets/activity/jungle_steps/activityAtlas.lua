local offers = require "pictures.offer_look"
offers.tiers("jungle_steps", {colour = "#2F9A3A", accent = "#B9772A", icon = {emojiAt("🌴", 50, 50, 70)}, art = offers.heap(emojiAt("🌴", 280, 200, 300))})
