sprite("crossing_sea", 840, 1400, "journey/chart", {part = "sea"}, {density = 1})
sprite("crossing_ship", 340, 340, "journey/ship", {}, {density = 1.5})
