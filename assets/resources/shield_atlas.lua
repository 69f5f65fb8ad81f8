-- A won shield as it appears in the middle of the screen, and the pieces of one too many.
sprite("won_shield", 280, 300, "shield", {}, {density = 1.5})
sprite("shield_splinter", 32, 32, "splinter")
