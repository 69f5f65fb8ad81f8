-- What the effects over the game are made of, besides the icons of rewards.
sprite("effect_panel", 96, 96, "counter_plate", {}, {border = 40})
sprite("effect_shade", 128, 128, "glow", {colour = night, opacity = 0.85}, {density = 1})
sprite("effect_puff", 80, 80, "puff", {}, {density = 1})

-- The raid: a mound with its cross, and what comes out of it
sprite("effect_mound", 480, 190, "mound", {}, {density = 1.5})
sprite("effect_cross", 170, 80, "dig_cross", {}, {density = 1.5})
sprite("effect_shovel", 330, 330, "shovel", {level = 1}, {density = 1.5, drawn = 100})
sprite("effect_chest", 260, 260, "chest", {colour = "#B9763C", band = gold}, {density = 1.5, drawn = 100})
