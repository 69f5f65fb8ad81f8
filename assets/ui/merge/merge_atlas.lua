-- The workbench and its showcase.
sprite("merge_wall", 900, 600, "merge/wall", {}, {density = 1})
sprite("merge_bench", 900, 1200, "merge/bench", {}, {density = 1})
sprite("merge_showcase", 220, 220, "merge/showcase")
sprite("merge_tray", 64, 64, "plate", {radius = 16, colour = dark(wood, .62)}, {border = 20})
sprite("merge_plate", 48, 48, "plate", {radius = 16, colour = "#170F33", opacity = .72}, {border = 18})
sprite("merge_label", 24, 24, "plate", {colour = night}, {border = 11})

sprite("merge_back_light", 90, 90, "merge/tile", {colour = "#F6DFAE"})
sprite("merge_back_dark", 90, 90, "merge/tile", {colour = "#E8C489"})
sprite("merge_flash", 90, 90, "cell", {colour = "#A5F56A", radius = 14})
sprite("merge_bubble", 72, 72, "event/soap_bubble")
sprite("merge_hourglass", 48, 48, "merge/time", {hourglass = true})
sprite("merge_unknown", 68, 68, "event/collage", {things = {
    {"merge/tile", 34, 34, 64, 64, {colour = "#E8C489"}}, {"text", 34, 33, 64, 64, {text = "?", colour = "#A9743A"}}}})
