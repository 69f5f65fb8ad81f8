sprite("quest_more", 44, 44, "quest/part", {part = "sign", colour = green, plus = true}, {drawn = 84})
