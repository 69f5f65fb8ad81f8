sprite("weapon_bomb", 300, 300, "bomb", {}, {density = 1.5, drawn = 100})
sprite("weapon_cannon", 380, 380, "cannon", {level = 2}, {density = 1.5, drawn = 100})
