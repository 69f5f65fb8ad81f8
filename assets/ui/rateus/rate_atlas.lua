-- The request for a rating.
sprite("rate_window", 510, 400, "seawindow", {beach = true, horizon = .7})
sprite("rate_star", 120, 120, "star")
