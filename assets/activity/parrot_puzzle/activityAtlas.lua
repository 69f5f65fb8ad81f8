local offers = require "pictures.offer_look"
local thing = offers.thing
offers.tiers("parrot_puzzle", {
    colour = "#C8362A", accent = "#2F6FD0", tile = {265, 190}, locked = {"#3F7FD8", "#8A62D8", "#2FA8A0"},
    icon = {thing("items/jigsaw", 50, 48, 66)},
    art = offers.heap{thing("items/jigsaw", 116, 236, 160, {colour = blue}, -18), thing("items/jigsaw", 446, 236, 160, {colour = green}, 16),
                      {"captain", 280, 200, 310, 340}},
}, {
    columns = 2, heaven = {sky, "#DDF5FF", white},
    things = {{"cloud", 110, 80, 170, 85}, emojiAt("🌴", 430, 290, 230), {"captain", 210, 320, 320, 352},
              thing("bigchest", 420, 470, 160, {open = true})},
})
