require "pictures.collect_look"

collectLook{colour = "#17A9D9", accent = pink, shape = "collect/shell", beside = {"🐠", "🦀"}, ground = sand, rows = 5}
