-- The symbols of the reels, standing and rushing past, and the button that all islands share.
for name, about in pairs{
    attack = {"bomb"}, raid = {"chest", wood}, shield = {"shield", blue}, spins = {"bolt", gold}, treasure = {"bag"}, coin = {"coin"},
} do
    sprite("symbol_" .. name, 128, 128, about[1], {colour = about[2]})
    sprite("symbol_" .. name .. "_blur", 128, 150, "blurred", {shape = about[1], colour = about[2]}, {density = 1})
end
sprite("spin_button_normal", 280, 150, "spin", {part = "dome"})
sprite("spin_button_click_green", 280, 150, "spin", {part = "dome", colour = green, pressed = true})
sprite("slot_reel", 162, 288, "reel", {}, {density = 1.5})
sprite("slot_shine", 162, 40, "glow", {colour = "#FFF3B0"}, {density = 1})
