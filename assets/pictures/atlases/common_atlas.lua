-- What every screen uses: panels, buttons, bars, and the icons of rewards.

for name, colour in pairs{green = green, blue = blue, yellow = yellow, red = red, grey = grey} do
    sprite("common_button_" .. name .. "_middle", 224, 88, "button", {colour = colour}, {border = 40})
end
sprite("common_panel", 160, 160, "panel", {}, {border = 60})
sprite("reward_icon_coin", 68, 64, "symbol", {symbol = "🪙"})
