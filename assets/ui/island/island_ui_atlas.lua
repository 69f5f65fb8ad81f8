-- The shop's stall, and the fireworks over a finished island.
sprite("island_shop_awning", 640, 96, "island/stall", {part = "awning"}, {density = 1.5})
sprite("island_shop_stage", 340, 132, "island/stall", {part = "stage"}, {density = 1.5})
sprite("island_shop_sale", 92, 92, "island/stall", {part = "sale"})
sprite("island_shop_knob", 46, 46, "island/stall", {part = "knob"})
sprite("island_night", 8, 256, "island/stall", {part = "night"}, {density = 1})
sprite("island_burst", 300, 300, "island/stall", {part = "burst"}, {density = 1})
sprite("island_confetti", 24, 24, "island/stall", {part = "confetti"})
