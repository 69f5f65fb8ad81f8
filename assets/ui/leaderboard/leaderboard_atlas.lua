sprite("rank_tab_select", 172, 72, "social/tab", {front = true})
sprite("rank_tab_unselect", 172, 72, "social/tab")
for place, colour in ipairs{gold, "#C9D3E4", "#E0955A"} do sprite("rank_" .. place, 64, 72, "social/medal", {colour = colour}) end
sprite("rank_cup", 136, 128, "symbol", {symbol = "🏆"})
