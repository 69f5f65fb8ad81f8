sprite("wheel_coin_sea", 900, 460, "daily/coin_sea", {}, {density = 1})
