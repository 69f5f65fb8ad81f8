require "pictures.event_look"

-- An event that counts a shape: the symbol of the reels, and what flies from them.
function countedSymbol(shape, colour)
    sprite("symbol_activity", 128, 128, shape, {colour = colour})
    sprite("symbol_activity_blur", 128, 186, "blurred", {shape = shape, colour = colour}, {density = 1})
end

-- A symbol collection. The two emoji `beside` its shape stand in its title, and on the `ground` at the foot of its poster.
function collectLook(look)
    eventLook{colour = look.colour, accent = look.accent, icon = {{look.shape, 50, 50, 88, 88, {colour = look.accent}}}}
    countedSymbol(look.shape, look.accent)
    local symbols = scattered(look.shape, {{112, 100, 84, -24}, {408, 100, 84, 24}, {260, 76, 138}}, {colour = look.accent})
    sprite("introduceTitle", 520, 170, "event/collage", {lifted = true, things = {
        {"ribbon", 260, 116, 500, 100, {colour = look.colour}}, emojiAt(look.beside[1], 176, 66, 84, -10),
        emojiAt(look.beside[2], 346, 66, 84, 10), symbols, scattered("sparkle", {{60, 44, 44}, {462, 40, 52}})}}, {density = 1.5})
    sprite("collect_stage", 590, 490 + 90 * look.rows, "event/poster", {colour = look.colour}, {density = 1.2})
    for i, side in ipairs{"left", "right"} do
        sprite("collect_foot_" .. side, 180, 200, "event/collage", {lifted = true, things = {
            {"collect/mound", 90, 96, 176, 186, {colour = leaf, ground = look.ground}},
            {look.shape, 50, 132, 76, 76, {colour = look.accent}, -14}, emojiAt(look.beside[i], 112, 148, 72, 8)}}, {density = 1.5})
    end
    sprite("collect_bonus", 116, 116, "event/burst", {colour = pink, plain = true})
end
