sprite("offer_padlock", 68, 64, "symbol", {symbol = "🔒"})
sprite("offer_burst", 32, 32, "plate", {colour = red}, {density = 1})  -- for an offer that lacks its own
