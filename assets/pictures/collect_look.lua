require "pictures.event_look"

-- An event that counts a shape: the symbol of the reels, and what flies from them.
function countedSymbol(shape, colour)
    sprite("symbol_activity", 128, 128, shape, {colour = colour})
    sprite("symbol_activity_blur", 128, 186, "blurred", {shape = shape, colour = colour}, {density = 1})
end

-- A symbol collection. Its title is a row of `things` in a collage of 520 x 170.
function collectLook(look)
    eventLook{colour = look.colour, accent = look.accent, icon = {{look.shape, 50, 50, 88, 88, {colour = look.accent}}}}
    countedSymbol(look.shape, look.accent)
    local symbols = scattered(look.shape, {{112, 100, 84, -24}, {408, 100, 84, 24}, {260, 76, 138}}, {colour = look.accent})
    sprite("introduceTitle", 520, 170, "event/collage", {lifted = true, things = {
        {"ribbon", 260, 116, 500, 100, {colour = look.colour}}, emojiAt(look.beside[1], 176, 66, 84, -10),
        emojiAt(look.beside[2], 346, 66, 84, 10), symbols, scattered("sparkle", {{60, 44, 44}, {462, 40, 52}})}}, {density = 1.5})
    sprite("collect_bonus", 116, 116, "event/burst", {colour = pink, plain = true})
end
