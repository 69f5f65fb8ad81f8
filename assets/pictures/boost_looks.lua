-- The looks of the events that an item can grant: their own atlases and their items' share them.
require "pictures.event_look"
local islands = require "islands.looks"

return {
    coin_boom = {
        colour = "#FF8A1C", accent = "#E5342F",
        icon = {{"event/burst", 50, 48, 98, 92, {colour = "#FF4B33", core = gold}}, {"coin", 32, 58, 40, 40},
                {"coin", 68, 58, 40, 40}, {"coin", 50, 44, 54, 54}},
        art = {{"event/burst", 280, 205, 500, 400, {colour = "#FF4B33", core = gold}},
               scattered("coin", {{150, 76, 62, -20}, {420, 66, 70, 18}, {286, 40, 54, 8}, {58, 170, 56, -30}, {506, 176, 58, 25}}),
               {"bag", 280, 222, 280, 280},
               {"pile", 130, 286, 230, 220, {thing = "coin", size = 4}}, {"pile", 432, 286, 230, 220, {thing = "coin", size = 4}},
               scattered("sparkle", {{206, 110, 64}, {372, 150, 50}, {92, 250, 44}})},
    },
    island_mania = {
        colour = "#12B9A4", accent = "#F2478C",
        icon = {emojiAt("🏠", 44, 48, 70), {"event/price_tag", 72, 58, 54, 54, {colour = "#F2478C"}, 20}},
        art = {{"event/homestead", 280, 232, 480, 320, {theme = islands.madagascar}},
               emojiAt("🔨", 92, 130, 160, -12), {"event/price_tag", 458, 150, 190, 190, {colour = "#F2478C"}, 18},
               {"event/price_tag", 496, 290, 104, 104, {colour = yellow}, -14},
               scattered("sparkle", {{190, 70, 60}, {372, 60, 46}, {60, 280, 48}})},
    },
}
