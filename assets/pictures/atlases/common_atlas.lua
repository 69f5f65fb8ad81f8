-- What every screen uses: panels, buttons, bars, and the icons of rewards.

-- Surfaces. Those with a border grow like a frame.
sprite("common_panel", 160, 160, "panel", {}, {border = 60})
sprite("common_panel_purple", 160, 160, "panel", {frame = purple}, {border = 60})
sprite("common_panel_red", 160, 160, "panel", {frame = "#EB5A46"}, {border = 60})
sprite("common_inset", 72, 72, "inset", {}, {border = 26})
sprite("common_inset_dark", 72, 72, "inset", {colour = "#3E6FC4"}, {border = 26})
sprite("common_field", 72, 64, "field", {}, {border = 24})
sprite("common_cell", 64, 64, "cell", {}, {border = 24})
sprite("common_cell_blue", 64, 64, "cell", {colour = "#BFE2FF"}, {border = 24})
sprite("common_cell_gold", 64, 64, "cell", {colour = "#FFE08A"}, {border = 24})
sprite("common_cell_purple", 64, 64, "cell", {colour = "#DDC8FF"}, {border = 24})
sprite("common_bubble", 80, 80, "bubble", {}, {border = 32})
sprite("common_bubble_tip", 44, 28, "tip")
sprite("common_pill", 96, 48, "pill", {}, {border = 23})
sprite("common_page", 16, 256, "page")
sprite("common_white", 8, 8, "plate", {radius = 0})
sprite("common_round", 64, 64, "plate", {}, {border = 30})
sprite("common_ribbon", 440, 104, "ribbon")
sprite("common_ribbon_blue", 440, 104, "ribbon", {colour = blue})
sprite("common_ribbon_purple", 440, 104, "ribbon", {colour = purple})
sprite("common_ribbon_green", 440, 104, "ribbon", {colour = green})

-- Buttons
local colours = {green = green, blue = blue, yellow = yellow, red = red, grey = grey, purple = purple}
for name, colour in pairs(colours) do
    sprite("common_button_" .. name .. "_little", 116, 54, "button", {colour = colour}, {border = 24})
    sprite("common_button_" .. name .. "_small", 152, 68, "button", {colour = colour}, {border = 31})
    sprite("common_button_" .. name .. "_middle", 200, 88, "button", {colour = colour}, {border = 40})
    sprite("common_button_" .. name .. "_round", 84, 84, "cross", {colour = colour, empty = true})
end
sprite("common_close", 76, 76, "cross")
sprite("common_tab_on", 120, 64, "button", {colour = yellow, radius = 22}, {border = 28})
sprite("common_tab_off", 120, 64, "button", {colour = "#6FA6E8", radius = 22}, {border = 28})

-- Bars
sprite("common_bar_back", 80, 40, "barback", {}, {border = 19})
for name, colour in pairs{green = green, blue = blue, yellow = yellow, red = red, purple = purple} do
    sprite("common_bar_" .. name, 64, 32, "bar", {colour = colour}, {border = 15})
end

-- Signs
sprite("common_red_dot", 40, 40, "dot")
sprite("common_green_dot", 40, 40, "dot", {colour = green})
sprite("common_check", 64, 64, "check")
sprite("common_arrow", 64, 64, "arrow")
sprite("common_menu", 48, 42, "lines")
sprite("common_spinner", 128, 128, "spinner")
sprite("common_disc", 176, 176, "disc")
sprite("common_glow", 128, 128, "glow")
sprite("common_light", 256, 256, "ringlight")
sprite("common_sparkle", 64, 64, "sparkle")
sprite("common_star", 72, 72, "star")
sprite("common_star_off", 72, 72, "star", {colour = "#B9C3D6"})
sprite("common_cloud", 200, 100, "cloud")
sprite("common_shield", 72, 72, "shield")
for name, symbol in pairs{
    lock = "🔒", info = "ℹ️", clock = "⏰", warning = "⚠️", video = "🎬", mail = "✉️", friends = "👥", music = "🎵",
    sound = "🔊", language = "🌐", trophy = "🏆", crown = "👑", island = "🏝️", slot = "🎰", wheel = "🎡", question = "❓",
    chat = "💬", like = "👍", heart = "❤️", bell = "🔔", edit = "✏️", phone = "📱", fire = "🔥", party = "🎉",
} do
    sprite("common_icon_" .. name, 68, 64, "symbol", {symbol = symbol})
end

-- Rewards: small for cells and rows, big for the moment of winning; one drawing for both.
local function reward(name, shape, arguments)
    sprite("reward_icon_" .. name, 80, 80, shape, arguments, {density = 2.4, drawn = 100})
    sprite("reward_icon_" .. name .. "_big", 128, 128, shape, arguments, {density = 1.5, drawn = 100})
end
reward("coin", "coin")
reward("energy", "bolt")
reward("star", "star")
reward("gem", "gem")
reward("common_card", "framed", {shape = "card", colour = blue})
reward("common_golden_card", "framed", {shape = "card", colour = gold, star = red})
reward("common_dynamic_card", "framed", {shape = "card", colour = purple})
reward("wild_card", "framed", {shape = "card", colour = pink, emblem = "items/jester"})
reward("common_equip", "cannon", {level = 4})
reward("box_default", "chest", {colour = "#16B8A6"})
reward("pet", "items/paw")
reward("exp", "items/potion")
reward("food", "items/drumstick")
reward("activity_item_default", "items/ticket")
reward("token", "items/wheeltoken")
reward("token2", "items/target")
reward("jigsaw", "items/jigsaw")
reward("hammer", "items/mallet")
reward("dog_energy", "items/bone")
reward("trail_token", "items/horseshoe")
reward("season_pack_default", "pack", {colour = "#1FC7A8"})
reward("random_building", "items/cottage")
for i, colour in ipairs{"#B9763C", "#F2B01E", purple} do
    reward("cardPack" .. i, "cards/chest", {colour = colour, band = ({"#C9D2E0", red, gold})[i]})
    reward("chest" .. i, "chest", {colour = colour, band = i == 2 and red or gold})
end
for i, pair in ipairs(require "gift_boxes.colours") do
    sprite("reward_icon_giftbox" .. i, 80, 80, "gift", {colour = pair[1], band = pair[2]}, {density = 2.4, drawn = 100})
end
for i, pair in ipairs{{"#FFE3B8", red}, {"#BFE8FF", blue}, {"#FFD1E3", purple}, {"#D7F5B0", green}, {"#FFE27A", yellow}} do
    sprite("reward_icon_egg" .. i, 80, 80, "egg", {colour = pair[1], spot = pair[2]})
end

-- The sign on what leads to Facebook
sprite("common_sign_fb", 68, 64, "symbol", {symbol = "👥"})

-- The tutorial: the hand, the arrow (it looks right), the rims of its holes, and the parrot that explains the game
sprite("guide_hand", 110, 130, "hand")
sprite("guide_arrow", 96, 96, "arrow", {colour = yellow})
sprite("guide_rim_round", 224, 224, "spotlight")
sprite("guide_rim_square", 80, 80, "spotlight", {radius = 12}, {border = 36})
sprite("guide_captain", 200, 220, "captain")
