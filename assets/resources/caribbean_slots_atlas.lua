-- What the slots of all islands share: symbols, drums, lights and the button.

-- The symbols, standing and rushing past. An event's atlas has its own symbol_activity and symbol_activity_blur.
for name, about in pairs{
    attack = {"bomb"}, raid = {"chest", wood}, shield = {"shield", blue}, spins = {"bolt", gold}, treasure = {"bag"}, coin = {"coin"},
    activity = {"star", pink},
} do
    sprite("symbol_" .. name, 128, 128, about[1], {colour = about[2]})
    sprite("symbol_" .. name .. "_blur", 128, 186, "blurred", {shape = about[1], colour = about[2]}, {density = 1})
end

sprite("slot_reel", 138, 320, "reel", {}, {density = 1})
sprite("slot_reel_shade", 16, 320, "reel", {shade = true}, {density = 1})
sprite("slot_line", 96, 96, "neon", {thick = 8, inside = .1, radius = 10}, {border = 30})
sprite("slot_glow", 112, 112, "neon", {colour = "#FF7A00", inside = .12}, {border = 44})
sprite("slot_tease", 128, 128, "neon", {colour = "#19C8FF", thick = 22, inside = .16}, {border = 56})
sprite("slot_pointer", 34, 44, "pointer")
sprite("slot_bulb", 17, 17, "bulb")
sprite("slot_bulb_lit", 36, 36, "bulb", {lit = true})

sprite("spin_back", 340, 200, "spin", {part = "ring"}, {density = 1})
sprite("spin_front", 340, 200, "spin", {part = "front"}, {density = 1})
sprite("spin_button_normal", 340, 200, "spin", {part = "dome", colour = "#F0282F"})
sprite("spin_button_click_green", 340, 200, "spin", {part = "dome", colour = "#45BE1B"})
sprite("spin_button_words", 230, 34, "spin", {part = "words"})
sprite("spin_button_hold", 384, 236, "neon", {colour = "#7CFF3A", thick = 18, oval = true}, {density = 1})

sprite("slot_super_bet", 128, 92, "burst")
sprite("slot_round_back", 80, 80, "ring", {colour = purple})
sprite("slot_pulse", 96, 96, "neon", {thick = 10, oval = true}, {density = 1.5})
