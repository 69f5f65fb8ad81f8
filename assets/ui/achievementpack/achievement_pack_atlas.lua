local offers = require "pictures.offer_look"
sprite("achievement_poster", 570, 750, "event/poster", {colour = "#1FA8C7"}, {density = 1.2})
sprite("achievement_art", 560, 400, "event/collage", {lifted = true, things = offers.heap{
    {"offer/islet", 280, 316, 520, 150}, emojiAt("🌴", 130, 200, 230, -6), {"store/treasure", 430, 270, 190, 158, {things = {"coin", "gem"}}},
    {"event/medallion", 280, 220, 200, 200, {colour = red}}}}, {density = 1.2})
