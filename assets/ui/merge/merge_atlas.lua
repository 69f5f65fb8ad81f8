sprite("merge_back_light", 72, 72, "plate", {radius = 10, colour = "#E9D3A5"})
sprite("merge_back_dark", 72, 72, "plate", {radius = 10, colour = "#DCC08A"})
sprite("merge_icon", 72, 72, "inset", {radius = 14, colour = "#E3C78F"})
sprite("merge_flash", 96, 96, "sparkle")
