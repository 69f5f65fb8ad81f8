local offers = require "pictures.offer_look"
local thing = offers.thing
offers.tiers("jungle_steps", {
    colour = "#2F9A3A", accent = "#B9772A", tile = {550, 190}, locked = {"#3F9E8A", "#7FA83A"},
    icon = {{"offer/steps", 50, 48, 76, 60}},
    art = offers.heap{emojiAt("🌴", 100, 210, 220, -8), emojiAt("🌴", 466, 210, 220, 8), {"offer/steps", 280, 250, 360, 250},
                      thing("bigchest", 280, 104, 130, {open = true})},
})
