-- The bar at the top: shields, the player's frame, and the way into everything else.
sprite("top_ui_shield", 38, 42, "shield")
sprite("top_ui_shield2", 38, 42, "shield", {colour = green})
for places, spacing in pairs{[3] = 30, [4] = 20, [5] = 20} do
    sprite(("top_ui_shield%d_bg"):format(places), 62 + (places - 1) * spacing, 52, "counter", {places = places, spacing = spacing})
end
sprite("top_ui_headportrait_0", 100, 100, "rim", {colour = "#8FB6E8"})
for badge, colour in ipairs{"#D08A4E", "#C3D3E6", gold} do
    sprite("top_ui_headportrait_" .. badge, 100, 100, "rim", {colour = colour})
    sprite("top_ui_name_bg_" .. badge, 290, 68, "ribbon", {colour = colour})
end
sprite("top_ui_back", 96, 52, "counter", {}, {border = 25})
sprite("top_ui_menu", 76, 70, "button", {colour = yellow, radius = 22})
sprite("top_ui_plus", 40, 40, "plus")

-- Entrances
sprite("card_entry", 104, 108, "entrance", {colour = purple, shape = "cardfan"})
sprite("wild_card_entry", 104, 108, "entrance", {colour = pink, shape = "cardfan", symbol = "🃏"})
sprite("top_ui_equip", 104, 108, "entrance", {colour = "#1FC7A8", shape = "cannon"})
sprite("top_ui_wheel", 116, 120, "entrance", {colour = pink, shape = "daily/wheel_icon"})
for name, look in pairs{shop = {green, "🔨"}, island = {sky, "🏝️"}, slot = {purple, "🎰"}} do
    sprite("top_ui_" .. name, 116, 120, "entrance", {colour = look[1], shape = "symbol", symbol = look[2]})
end

-- The chests for a finished island: small at the end of its bar, and large when they open
for kind, colour in ipairs{wood, purple} do
    sprite("topui_level_up_box" .. kind, 68, 68, "bigchest", {colour = colour})
    sprite("level_up_box_closed" .. kind, 280, 280, "bigchest", {colour = colour}, {density = 1.5})
    sprite("level_up_box_open" .. kind, 280, 280, "bigchest", {colour = colour, open = true}, {density = 1.5})
end
sprite("top_ui_pack_medallion", 100, 100, "event/medallion", {colour = "#1FA8C7"})
sprite("top_ui_pack_island", 68, 64, "symbol", {symbol = "🏝"})
