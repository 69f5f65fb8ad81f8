sprite("attack_ball", 110, 110, "bomb")
