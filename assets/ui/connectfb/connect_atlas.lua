-- The offer to connect, and what it pays.
sprite("connect_window", 510, 300, "seawindow", {beach = true, horizon = .5})
sprite("connect_coins", 210, 200, "pile", {thing = "coin", size = 5})
sprite("connect_spins", 200, 190, "pile", {thing = "bolt", size = 4})
