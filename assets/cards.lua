-- The normal sets of collectable cards, and the seasons.
local symbols, packSet = require "cards.symbols", require "cards.sets"

local grades = {}
for _, card in ipairs(json "tables/cards_en.json") do grades[card.id] = card.grade end
for _, set in ipairs(json "tables/cardpacks_en.json") do packSet(set, symbols[set.id] or {}, grades, tostring(set.unlockIslandId)) end

require "cards.seasons"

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
