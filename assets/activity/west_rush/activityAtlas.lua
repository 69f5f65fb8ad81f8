require "pictures.event_look"

eventLook{colour = "#F2803B", accent = "#C4372B", icon = {{"items/horseshoe", 50, 48, 76, 76}}}

-- The token
local token = "items/horseshoe"
sprite("west_rush_token", 80, 80, token, {}, {drawn = 100, density = 2.4})
sprite("west_rush_token_big", 128, 128, token, {}, {drawn = 100})
sprite("symbol_activity", 128, 128, token)
sprite("symbol_activity_blur", 128, 186, "blurred", {shape = token}, {density = 1})

-- The road
sprite("west_rush_desert", 840, 1400, "journey/desert", {}, {density = 1})
for name, look in pairs{
    plain = {"#8FB4D9"}, coin = {gold}, spins = {green}, landing = {red, white}, dash = {purple, "arrows"},
    start = {"#FFF1CF", gold}, box = {blue},
} do
    sprite("west_rush_tile_" .. name, 100, 100, "journey/wayside", {part = "tile", colour = look[1], sign = look[2]})
end
for part, size in pairs{
    rim = {100, 100}, planks = {120, 168}, cactus = {120, 200}, pear = {100, 100}, rock = {120, 80}, grass = {60, 50},
} do
    sprite("west_rush_" .. part, size[1], size[2], "journey/wayside", {part = part})
end
sprite("west_rush_creek", 900, 124, "journey/wayside", {part = "creek"}, {density = 1.3})
sprite("west_rush_shade", 64, 64, "journey/wayside", {colour = "#4A1C28"})
sprite("west_rush_puff", 64, 64, "puff")
sprite("west_rush_flame", 64, 60, "symbol", {symbol = "🔥"})
sprite("west_rush_box1", 100, 100, "gift", {colour = red})
sprite("west_rush_box2", 100, 100, "gift", {colour = blue})
sprite("west_rush_final", 200, 200, "bigchest", {colour = purple})

-- The runner
for _, view in ipairs{"back", "side", "front"} do sprite("west_rush_" .. view, 120, 140, "journey/runner", {view = view}) end
sprite("west_rush_leg", 32, 54, "journey/runner", {limb = "leg"})
sprite("west_rush_arm", 26, 50, "journey/runner", {limb = "arm"})

-- The screen
sprite("west_rush_wheel", 540, 540, "journey/wagon", {part = "wheel"}, {density = 1.5})
sprite("west_rush_pointer", 56, 68, "journey/wagon", {part = "pointer"})
sprite("west_rush_board", 840, 156, "journey/wagon", {part = "board"}, {density = 1})
for name, colour in pairs{spin = green, spin1 = yellow, spin2 = grey} do
    sprite("west_rush_btn_" .. name, 160, 160, "journey/wagon", {part = "hub", colour = colour})
end
sprite("west_rush_skip_button1", 80, 64, "journey/wagon", {colour = white})
sprite("west_rush_skip_button2", 80, 64, "journey/wagon", {colour = "#D5DCE8"})
sprite("west_rush_burst", 400, 260, "event/burst", {colour = red, plain = true}, {density = 1.4})
sprite("west_rush_climb", 32, 32, "plate", {colour = gold, radius = 10}, {border = 12})
