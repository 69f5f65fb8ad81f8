require "pictures.event_look"

local function bubble(x, y, size, colour, holds, symbol)
    return {"event/soap_bubble", x, y, size, size, {colour = colour, holds = holds, symbol = symbol}}
end

eventLook{
    colour = "#F467BC", accent = "#2E9BF5",
    icon = {bubble(48, 50, 72, sky, "symbol", "🍀"), bubble(80, 24, 28, sky), bubble(20, 76, 20, sky)},
    art = {bubble(112, 250, 190, gold, "coin"), bubble(452, 240, 180, "#7BE86A", "symbol", "🍀"), bubble(280, 196, 310, sky, "bolt"),
           bubble(108, 88, 104, purple, "coin"), bubble(462, 78, 92, gold, "bolt"), bubble(30, 156, 44, sky),
           bubble(530, 140, 40, pink), bubble(190, 34, 46, sky), bubble(386, 28, 36, sky)},
}

for number, colour in ipairs{sky, pink, "#7BE86A", gold} do
    sprite("lucky_bubble_" .. number, 136, 136, "event/soap_bubble", {colour = colour, holds = "symbol", symbol = "🍀"})
end
