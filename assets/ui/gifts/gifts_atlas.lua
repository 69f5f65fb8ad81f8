sprite("gifts_tab_select", 168, 68, "button", {colour = yellow, radius = 22}, {border = 30})
sprite("gifts_tab_normal", 168, 68, "button", {colour = "#6FA6E8", radius = 22}, {border = 30})
