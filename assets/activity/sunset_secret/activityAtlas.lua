local offers = require "pictures.offer_look"
offers.tiers("sunset_secret", {colour = "#E0662B", accent = "#7A2FD0", icon = {emojiAt("🌅", 50, 50, 70)}, art = offers.heap(emojiAt("🌅", 280, 200, 300))}, {
    columns = 1, heaven = {"#7A2FD0", "#FF7F6A", "#FFD98A"},
    things = {emojiAt("⛵", 360, 290, 200), emojiAt("🌴", 110, 320, 260), emojiAt("🦀", 400, 490, 110), emojiAt("🐚", 200, 510, 80)},
})
