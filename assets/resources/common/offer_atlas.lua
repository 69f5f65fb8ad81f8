sprite("offer_padlock", 54, 62, "offer/padlock")
sprite("offer_arrow", 44, 44, "arrow", {colour = gold}, {drawn = 64})
sprite("offer_plus", 96, 96, "plus", {}, {drawn = 80})
sprite("offer_burst", 160, 160, "burst", {colour = red})
