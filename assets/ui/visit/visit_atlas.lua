sprite("visit_board", 630, 180, "signboard", {field = 134}, {density = 1.5})
