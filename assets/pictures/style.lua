-- The look of the game: its colours, and the few means by which every drawing gets its light from above.
-- Drawings are SVG with Lua in it (see draw.lua); all of them are made with these.

-- Colours that have a meaning. Everything else is mixed from them.
colours = {
    green = "#62C91E",   -- go on, yes, collect, build
    blue = "#2E9BF5",    -- other choices
    yellow = "#FFA51F",  -- buy, special
    red = "#F2474B",     -- close, attack, warn
    grey = "#A3AFC2",    -- not now
    purple = "#9257EE",  -- rare things, events
    pink = "#FF6FA8",

    frame = "#2C7BE0",   -- around panels
    paper = "#FFF5E0",   -- panels
    inset = "#F3DFBB",   -- fields sunk into panels
    ink = "#5B2518",     -- text on paper, outlines of symbols
    night = "#1D2A5E",   -- outlines of numbers, the dark behind popups
    gold = "#FFC933",
    wood = "#C77B3A",

    sky = "#57C4FF",
    sea = "#17B1D9",
    sand = "#FFDC94",
    leaf = "#58B947",
}
for name, value in pairs(colours) do _G[name] = value end
white, black = "#FFFFFF", "#000000"

local function parts(colour)
    return tonumber(colour:sub(2, 3), 16), tonumber(colour:sub(4, 5), 16), tonumber(colour:sub(6, 7), 16)
end

function mix(a, b, share)
    local r1, g1, b1 = parts(a)
    local r2, g2, b2 = parts(b)
    local function part(x, y) return math.floor(x + (y - x) * share + 0.5) end
    return ("#%02X%02X%02X"):format(part(r1, r2), part(g1, g2), part(b1, b2))
end

function light(colour, share) return mix(colour, white, share or 0.3) end

-- Shadows keep their colour: each part is multiplied, so that yellow turns orange and never dirty.
function dark(colour, share)
    share = share or 0.3
    local r, g, b = parts(colour)
    local function part(value, bend) return math.floor(value * (1 - share) ^ bend + 0.5) end
    return ("#%02X%02X%02X"):format(part(r, 0.8), part(g, 1.15), part(b, 1))
end
