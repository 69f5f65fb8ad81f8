-- How the two voyages differ: their colours, and what a revive is paid in.
require "pictures.event_look"

local function look(colour, accent, cloth, money)
    local cup = function(x, y, turn, golden)
        return {"journey/cup", x, y, 150, 176, {part = "cup", colour = golden and gold, band = golden and red}, turn}
    end
    return {
        colour = colour, accent = accent, cloth = cloth, money = money,
        icon = {{"journey/ship", 50, 47, 84, 84, {colour = accent}}},
        art = {{"journey/ship", 280, 170, 330, 330, {colour = accent}}, {"journey/clown", 452, 172, 150, 150, {}, 14},
               cup(96, 270, -14, true), cup(462, 292, 12),
               scattered(money, {{190, 340, 66, -12}, {370, 345, 60, 14}, {282, 352, 76}, {70, 130, 56, -20}})},
    }
end

return {voyage = look("#1FA6DE", "#E5342F", "#1E8F6B", "coin"), voyage_gem = look("#7A4BE0", "#E83E9A", "#5B3BB5", "gem")}
