-- A set of collectable cards: a bundle with a picture for each card, and the set's cover.
local colours = require "cards.colours"

return function(set, symbols, grades, unlockIsland)
    local colour, pictures = colours[set.color] or blue, {}
    for i, id in ipairs(set.cards) do
        table.insert(pictures, {name = ("card_%d.png"):format(id), w = 160, h = 180, density = 1.5, svg = picture(160, 180, "cardpicture",
                                {symbol = symbols[i] or "❔", colour = colour, golden = (grades[id] or 0) >= 5})})
    end
    write(("content/Card/card_pack_%d.ab"):format(set.id), pictures, unlockIsland)
    write(("content/Card/card_pack_%d.png"):format(set.id), {{name = "", w = 180, h = 216, density = 2,
          svg = picture(180, 216, "cards/cover", {colour = colour, symbols = {symbols[2], symbols[6], symbols[9]}})}})
end
