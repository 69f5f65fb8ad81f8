require "pictures.collect_look"

collectLook{colour = purple, accent = gold, shape = "items/horseshoe", beside = {"🍀", "🎰"}, ground = green, rows = 3}
