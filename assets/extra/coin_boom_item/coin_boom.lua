local looks = require "pictures.boost_looks"
eventItemLook("coin_boom", looks.coin_boom, "figure")
sprite("coin_boom_title", 170, 140, "event/burst", {colour = red, plain = true})
