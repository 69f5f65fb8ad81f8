-- The offers: an `eventLook` each, and what their posters show besides.
require "pictures.event_look"
local offers = {}

function offers.thing(shape, x, y, size, about, turn) return {shape, x, y, size, size, about, turn} end
local thing = offers.thing

-- Coins, a bolt and a gem around something large.
function offers.heap(centre)
    return {centre, scattered("coin", {{120, 330, 84, -10}, {186, 350, 76, 8}, {372, 350, 76, -8}, {440, 330, 84, 12}}),
            thing("bolt", 96, 220, 130, {colour = gold}, -14), thing("gem", 468, 224, 110, {colour = "#2EE0C8"}, 12)}
end

function offers.pack(look)
    eventLook(look)
    sprite("offer_burst", 170, 170, "event/burst", {colour = red}, {density = 1.5})
end

-- `picture`, for a flip pack: its sky, its things, and the columns in which it is cut.
function offers.tiers(name, look, picture)
    eventLook(look)
    if not picture then return end
    local function cut(suffix, x, y, w, h)
        sprite(name .. suffix, w, h, "offer/cut", {x = x, y = y, heaven = picture.heaven, things = picture.things}, {density = 1})
    end
    cut("_full", 0, 0, 530, 570)
    local w, h = 530 // picture.columns, 570 * picture.columns // 6
    for i = 0, 5 do
        local row, column = i // picture.columns, i % picture.columns
        if row % 2 == 1 then column = picture.columns - 1 - column end  -- the path winds
        cut("_back" .. (i + 1), column * w, row * h, w, h)
    end
end

return offers
