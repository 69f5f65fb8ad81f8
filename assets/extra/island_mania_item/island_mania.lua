local looks = require "pictures.boost_looks"
eventItemLook("island_mania", looks.island_mania, "figure")
sprite("island_mania_brand", 156, 124, "event/burst", {colour = looks.island_mania.accent, plain = true})
sprite("island_mania_brand2", 180, 38, "pill")
