sprite("rank_tab_select", 168, 68, "button", {colour = yellow, radius = 22}, {border = 30})
sprite("rank_tab_unselect", 168, 68, "button", {colour = "#6FA6E8", radius = 22}, {border = 30})
for place, symbol in ipairs{"🥇", "🥈", "🥉"} do sprite("rank_" .. place, 68, 64, "symbol", {symbol = symbol}) end
