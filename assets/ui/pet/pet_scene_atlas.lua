-- The beach of the pets.
sprite("pet_beach", 860, 1500, "beach", {horizon = .33, shore = .46}, {density = 1})
sprite("pet_palm", 270, 560, "pets/props", {thing = "palm"}, {density = 1.5})
sprite("pet_dark_plate", 72, 72, "plate", {radius = 26, colour = night, opacity = .82}, {border = 28})
