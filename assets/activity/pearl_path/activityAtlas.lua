local offers = require "pictures.offer_look"
local thing = offers.thing
offers.tiers("pearl_path", {
    colour = "#1F8AB8", accent = "#FF6FA8", tile = {265, 190}, locked = {"#3F7FD8", "#8A62D8", "#2FA8A0"},
    icon = {thing("collect/shell", 50, 48, 70)},
    art = offers.heap{{"offer/islet", 280, 326, 500, 130}, thing("collect/shell", 280, 196, 300),
                      thing("collect/shell", 126, 280, 130, {colour = gold}, -18), thing("collect/shell", 436, 280, 130, {colour = purple}, 18),
                      scattered("event/soap_bubble", {{100, 160, 56}, {140, 104, 36}, {452, 150, 48}})},
})
