-- The bar at the top: shields, the player's frame, and the way into everything else.
sprite("top_ui_shield", 44, 44, "shield")
sprite("top_ui_shield2", 44, 44, "shield", {colour = green})
for slots = 3, 5 do sprite(("top_ui_shield%d_bg"):format(slots), 24 + slots * 46, 52, "pill") end
sprite("top_ui_headportrait_0", 100, 100, "rim", {colour = "#8FB6E8"})
for badge, colour in ipairs{"#D08A4E", "#C3D3E6", gold} do
    sprite("top_ui_headportrait_" .. badge, 100, 100, "rim", {colour = colour})
    sprite("top_ui_name_bg_" .. badge, 180, 44, "ribbon", {colour = colour})
end
sprite("top_ui_back", 96, 52, "pill", {}, {border = 25})
sprite("top_ui_menu", 76, 70, "button", {colour = yellow, radius = 22})
sprite("top_ui_plus", 40, 40, "plus")
sprite("wild_card_entry", 84, 84, "framed", {shape = "card", colour = pink, symbol = "🃏"})
for name, symbol in pairs{card = "🎴", shop = "🏪", friends = "👥", island = "🏝️", slot = "🎰", pet = "🐾", gift = "🎁", message = "📨", rank = "🏆"} do
    sprite("top_ui_" .. name, 84, 79, "symbol", {symbol = symbol})
end
