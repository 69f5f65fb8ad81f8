local offers = require "pictures.offer_look"
local thing = offers.thing
offers.tiers("sunset_secret", {
    colour = "#E0662B", accent = "#7A2FD0", tile = {540, 91}, locked = {"#9A5BD8", "#D0508A"},
    icon = {thing("offer/sundown", 50, 48, 76)},
    art = offers.heap{thing("offer/sundown", 280, 210, 380), {"offer/islet", 280, 336, 500, 110}, emojiAt("🌴", 130, 226, 200),
                      thing("journey/ship", 410, 250, 190)},
}, {
    columns = 1, heaven = {"#7A2FD0", "#FF7F6A", "#FFD98A"},
    things = {thing("offer/sundown", 390, 130, 200), thing("journey/ship", 350, 290, 210), emojiAt("🌴", 110, 320, 260),
              {"store/treasure", 300, 470, 200, 166, {things = {"coin", "gem"}}}, emojiAt("🦀", 456, 510, 90),
              thing("collect/shell", 130, 510, 76)},
})
