-- The one pattern of events: an atlas calls `eventLook` with the event's colours and its two pictures, and gets the
-- sprites that common/EventEntrance and common/EventPoster show.
--   colour, accent   of its medallion and its poster, and of the ribbons on that
--   icon, art        collages of 100 x 100 and 560 x 400: {shape, x, y, width, height, arguments, turn} each, by their middles
function eventLook(look)
    sprite("activityIcon", 100, 100, "event/collage", {things = look.icon})
    sprite("event_medallion", 100, 100, "event/medallion", {colour = look.colour})
    sprite("event_ribbon", 500, 100, "ribbon", {colour = look.accent}, {density = 1.5})
    sprite("event_time_ribbon", 380, 72, "ribbon", {colour = dark(look.colour, .45)}, {density = 1.5})
    if not look.art then return end
    sprite("event_poster", 570, 750, "event/poster", {colour = look.colour}, {density = 1.2})
    sprite("event_art", 560, 400, "event/collage", {things = look.art, lifted = true}, {density = 1.5})
end

-- A symbol of the emoji font in a collage.
function emojiAt(symbol, x, y, size, turn) return {"symbol", x, y, size, size * .94, {symbol = symbol}, turn} end

-- Many of one square shape in a collage: {x, y, size, turn} each.
function scattered(shape, places, arguments)
    local things = {}
    for i, p in ipairs(places) do things[i] = {shape, p[1], p[2], p[3], p[3], arguments, p[4]} end
    return {"event/collage", 0, 0, 0, 0, {things = things}}
end

-- The sprites of the item that grants an event, in assets/extra/NAME_item/, one with room for a `figure` on its banner.
function eventItemLook(name, look, figure)
    local ticket = {colour = look.colour, things = look.icon}
    sprite(name .. "_icon", 80, 80, "event/ticket", ticket, {drawn = 100, density = 2.4})
    sprite(name .. "_icon_big", 128, 128, "event/ticket", ticket, {drawn = 100})
    sprite(name .. "_introduce", 380, 190, "event/banner", {colour = look.colour, things = look.art, left = figure and 2 or 70}, {density = 1.5})
end
