-- The spin button under a finger, and the wins that a bet multiplies.
require "pictures.event_look"
local function button(part) return {"spin", 230, 190, 340, 200, {part = part}} end
sprite("auto_spin_art", 460, 320, "event/collage", {lifted = true, things = {
    button("ring"), button("dome"), button("front"), scattered("bolt", {{60, 90, 90, -16}, {230, 48, 84}, {400, 90, 90, 16}})}}, {density = 1.5})
sprite("more_bet_art", 460, 320, "event/collage", {lifted = true, things = {
    scattered("coin", {{70, 190, 70}, {200, 180, 76, -10}, {236, 150, 76, 8}, {350, 186, 80, -8}, {410, 180, 80, 12}, {348, 128, 80, 6},
                       {408, 120, 80, -14}, {380, 66, 84}}), scattered("sparkle", {{290, 60, 52}, {150, 110, 40}})}}, {density = 1.5})
