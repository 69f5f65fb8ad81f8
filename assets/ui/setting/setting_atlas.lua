-- The settings: switches, and the pictures of the popups that they lead to.
sprite("setting_track_on", 108, 48, "inset", {colour = green, radius = 24})
sprite("setting_track_off", 108, 48, "inset", {colour = grey, radius = 24})
sprite("setting_knob", 54, 56, "button", {colour = "#FFF3D6", radius = 26})
sprite("setting_language", 152, 68, "button", {colour = "#B4EC78"}, {border = 31})
sprite("setting_window", 490, 220, "seawindow", {beach = true})
sprite("setting_helm", 210, 210, "spinner")
sprite("setting_globe", 150, 141, "symbol", {symbol = "🌍"})
sprite("setting_warning", 120, 113, "symbol", {symbol = "⚠️"})
for name, symbol in pairs{raids = "💣", copy = "📋", lock = "🔐"} do
    sprite("setting_icon_" .. name, 68, 64, "symbol", {symbol = symbol})
end
