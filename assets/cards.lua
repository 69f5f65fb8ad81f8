-- The sets of collectable cards: a bundle with a picture for each card, and a picture of the set.
local symbols = require "cards.symbols"
local colours = {orange = yellow, blue = blue, green = green, teal = "#1FC7A8", red = red, yellow = "#F7C21B", purple = purple, pink = pink}

local grades = {}
for _, card in ipairs(json "tables/cards_en.json") do grades[card.id] = card.grade end

for _, set in ipairs(json "tables/cardpacks_en.json") do
    local colour, pictures = colours[set.color] or blue, {}
    for i, id in ipairs(set.cards) do
        local symbol = (symbols[set.id] or {})[i] or "❔"
        table.insert(pictures, {name = ("card_%d.png"):format(id), w = 160, h = 180, density = 1.5, svg = picture(160, 180, "cardpicture",
                                {symbol = symbol, colour = colour, golden = (grades[id] or 0) >= 5})})
    end
    write(("content/Card/card_pack_%d.ab"):format(set.id), pictures, tostring(set.unlockIslandId))
    local three = symbols[set.id] or {"❔", "❔", "❔"}
    write(("content/Card/card_pack_%d.png"):format(set.id),
          {{name = "", w = 200, h = 150, density = 1.5, svg = picture(200, 150, "cardset", {colour = colour, symbols = {three[2], three[6], three[9]}})}})
end

-- Random boxes
local boxes = {{"#B9763C", gold}, {blue, white}, {purple, gold}, {green, gold}, {red, gold}, {pink, white}}
for id, pair in ipairs(boxes) do
    write(("content/Box/box_%d.ab"):format(id), {atlas("box_" .. id, function()
        local about = {colour = pair[1], band = pair[2]}
        local open = {colour = pair[1], band = pair[2], open = true}
        sprite(("box_%d_close"):format(id), 160, 160, "bigchest", about, {density = 3})
        sprite(("box_%d_open"):format(id), 160, 160, "bigchest", open, {density = 3})
        sprite(("box_%d_small_close"):format(id), 80, 80, "chest", about, {drawn = 100})
        sprite(("box_%d_small_open"):format(id), 80, 80, "chest", open, {drawn = 100})
    end)})
end
