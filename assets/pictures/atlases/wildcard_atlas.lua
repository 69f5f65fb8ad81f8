-- Cards that stand for any other.
sprite("wild_card", 130, 168, "card", {colour = pink, emblem = "items/jester"}, {density = 3.5})
sprite("card_1", 160, 180, "cardpicture", {colour = pink, symbol = "🃏"}, {density = 1.5})
sprite("wild_card_1", 130, 168, "card", {colour = pink, emblem = "items/jester"})
sprite("wild_card_golden", 130, 168, "card", {colour = gold, emblem = "items/jester"})
sprite("wild_card_entry", 80, 80, "framed", {shape = "card", colour = pink, emblem = "items/jester"})
sprite("wild_card_light", 220, 220, "ringlight", {colour = "#FFD0E6"})
sprite("wild_card_stage", 494, 320, "cards/stage")
