-- What shows on another player's island when the cannon fires or the shovel digs.
sprite("attack_blast", 200, 200, "blast", {}, {density = 1.5})
sprite("attack_plank", 64, 64, "debris", {plank = true})
sprite("attack_smoke", 64, 64, "debris", {colour = "#8A8496"})
sprite("attack_dome", 260, 240, "dome", {}, {density = 1.5})
sprite("attack_dome_pet", 260, 240, "dome", {colour = green}, {density = 1})
sprite("attack_cracks", 260, 240, "dome", {cracks = true}, {density = 1.5})
sprite("attack_dusk", 8, 256, "duskveil", {}, {density = 1})
sprite("raid_hole", 140, 100, "dughole")
sprite("raid_sand", 48, 48, "debris", {colour = "#E2B070"})
for level = 1, 13 do sprite("raid_anim_icon" .. level, 150, 150, "shovel", {level = level}, {density = 1.2}) end
