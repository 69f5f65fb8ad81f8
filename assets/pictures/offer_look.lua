-- The offers: an `eventLook` each, and what their posters show besides.
require "pictures.event_look"
local offers = {}

function offers.thing(shape, x, y, size, about, turn) return {shape, x, y, size, size, about, turn} end
local thing = offers.thing

function offers.gift(x, y, size, colour, band, turn) return thing("gift", x, y, size, {colour = colour, band = band}, turn) end

-- The things of a picture, with coins at their feet and sparkles around them.
function offers.heap(things)
    table.insert(things, scattered("coin", {{70, 340, 66, -10}, {122, 350, 60, 8}, {440, 350, 60, -8}, {492, 340, 66, 12}}))
    table.insert(things, scattered("sparkle", {{96, 84, 44}, {470, 70, 54}, {530, 190, 34}}))
    return things
end

-- The look also has the size of a `tile`, and the colours that `locked` ones wear in turn.
-- `picture`, for a flip pack: its sky, its things, and the columns in which it is cut.
function offers.tiers(name, look, picture)
    eventLook(look)
    sprite(name .. "_entrance", 100, 100, "event/collage", {things = look.icon})
    local width, height = table.unpack(look.tile)
    sprite("tier_tile", width, height, "offer/tile", {colour = "#FFC247"})
    for i, colour in ipairs(look.locked) do
        sprite(name .. "_" .. (i + 1), width, height, "offer/tile", {colour = colour, dim = true})
    end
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
