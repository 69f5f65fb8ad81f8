sprite("loading_sea", 840, 1400, "journey/chart", {part = "sea"}, {density = 1})
sprite("loading_ship", 380, 380, "journey/ship", {}, {density = 1.5})
