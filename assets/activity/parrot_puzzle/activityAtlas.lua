local offers = require "pictures.offer_look"
offers.tiers("parrot_puzzle", {colour = "#C8362A", accent = "#2F6FD0", icon = {emojiAt("🧩", 50, 50, 70)}, art = offers.heap(emojiAt("🧩", 280, 200, 300))}, {
    columns = 2, heaven = {sky, "#DDF5FF", white},
    things = {emojiAt("🌴", 430, 290, 230), {"captain", 210, 320, 320, 352}, offers.thing("chest", 420, 480, 140, {colour = wood})},
})
