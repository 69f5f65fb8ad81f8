local offers = require "pictures.offer_look"
sprite("achievement_poster", 570, 750, "event/poster", {colour = "#1FA8C7"}, {density = 1.2})
sprite("achievement_art", 560, 400, "event/collage", {things = offers.heap(emojiAt("🏝", 280, 200, 320)), lifted = true}, {density = 1.2})
sprite("achievement_burst", 170, 170, "event/burst", {colour = red}, {density = 1.5})
