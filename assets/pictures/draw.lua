-- Drawings: SVG files in shapes/ with Lua in them. $(...) puts in a value, a line that begins with % is code:
--
--   % for i = 1, 3 do
--   <circle cx="$(i * 20)" cy="$(h / 2)" r="8" fill="$(fade(light(colour), colour))"/>
--   % end
--
-- A shape gets its arguments as variables, `w` and `h` among them, and can place others with draw(...).
require "pictures.style"

local definitions  -- of the picture being drawn

local function define(format, ...)
    local text = format:format(...)
    for i, known in ipairs(definitions) do
        if known == text then return "url(#d" .. i .. ")" end
    end
    table.insert(definitions, text)
    return "url(#d" .. #definitions .. ")"
end

local function stops(colours, opacities)
    local text = ""
    for i, colour in ipairs(colours) do
        text = text .. ('<stop offset="%g" stop-color="%s" stop-opacity="%g"/>'):format(
            (i - 1) / math.max(1, #colours - 1), colour, opacities and opacities[i] or 1)
    end
    return text
end

-- Fills, from top to bottom, from left to right, and from the middle outwards.
function fade(...) return define('<linearGradient id="$" x1="0" y1="0" x2="0" y2="1">%s</linearGradient>', stops{...}) end
function across(...) return define('<linearGradient id="$">%s</linearGradient>', stops{...}) end
function round(...) return define('<radialGradient id="$" cx=".4" cy=".32" r=".75">%s</radialGradient>', stops{...}) end
function veil(colour, from, to)  -- one colour that thins out downwards
    return define('<linearGradient id="$" x1="0" y1="0" x2="0" y2="1">%s</linearGradient>',
                  stops({colour, colour}, {from, to}))
end
function halo(colour, from, to)  -- and one that thins out from the middle
    return define('<radialGradient id="$">%s</radialGradient>', stops({colour, colour}, {from or 1, to or 0}))
end
function beam(colour, radius, from, to)  -- the same around the origin, for all of a group
    return define('<radialGradient id="$" gradientUnits="userSpaceOnUse" cx="0" cy="0" r="%g">%s</radialGradient>',
                  radius, stops({colour, colour}, {from or 1, to or 0}))
end

-- The address of a symbol of the emoji font, for an <image>. Symbols have 136 x 128 pixels; `times` makes more of them.
function emoji(characters, times) return ("emoji:%d:%s"):format(times or 1, characters) end

-- Filters
function shadow(down, soft, colour, opacity)
    return define('<filter id="$" x="-50%%" y="-50%%" width="200%%" height="200%%"><feGaussianBlur in="SourceAlpha" ' ..
                  'stdDeviation="%g"/><feOffset dy="%g" result="shade"/><feFlood flood-color="%s" flood-opacity="%g"/>' ..
                  '<feComposite in2="shade" operator="in"/><feMerge><feMergeNode/><feMergeNode in="SourceGraphic"/>' ..
                  '</feMerge></filter>', soft or 2, down or 3, colour or night, opacity or 0.35)
end
function blur(soft)
    return define('<filter id="$" x="-50%%" y="-50%%" width="200%%" height="200%%"><feGaussianBlur stdDeviation="%g"/>' ..
                  '</filter>', soft)
end
function rush(far)  -- smeared downwards
    return define('<filter id="$" x="0" y="-30%%" width="100%%" height="160%%"><feGaussianBlur stdDeviation="0 %g"/>' ..
                  '</filter>', far)
end

local function matrix(light, dark)  -- grey from `dark` to `light`
    local rows = ""
    for i = 2, 6, 2 do
        local low, high = tonumber(dark:sub(i, i + 1), 16) / 255, tonumber(light:sub(i, i + 1), 16) / 255
        local share = high - low
        rows = rows .. ("%.3f %.3f %.3f 0 %.3f "):format(share * 0.4, share * 0.5, share * 0.25, low)
    end
    return '<feColorMatrix type="matrix" values="' .. rows .. '0 0 0 1 0" color-interpolation-filters="sRGB"/>'
end
function cast(colour, depth)  -- as if made of stone or metal of that colour
    return define('<filter id="$">%s</filter>', matrix(_G.light(colour, 0.45), _G.dark(colour, depth or 0.75)))
end
function soot()
    return define('<filter id="$"><feColorMatrix type="matrix" color-interpolation-filters="sRGB" values="' ..
                  '.62 .14 .06 0 0  .1 .56 .06 0 0  .1 .14 .5 0 .02  0 0 0 1 0"/></filter>')
end

local compiled = {}
local function compile(file)
    local code = {"local out = {}"}
    local function put(text) table.insert(code, "out[#out+1] = " .. text) end
    for line in (read(file) .. "\n"):gmatch("(.-)\n") do
        local statement = line:match("^%s*%%(.*)")
        if statement then
            table.insert(code, statement)
        else
            local from = 1
            for start, value, stop in line:gmatch("()%$(%b())()") do
                put(("%q"):format(line:sub(from, start - 1)))
                put(value)
                from = stop
            end
            put(("%q"):format(line:sub(from) .. "\n"))
        end
    end
    table.insert(code, "return table.concat(out)")
    return table.concat(code, "\n")
end

-- The text of a file with its Lua worked out.
function fill(file, arguments)
    compiled[file] = compiled[file] or compile(file)
    local scope = setmetatable(arguments or {}, {__index = _G})
    return assert(load(compiled[file], "=" .. file, "t", scope))()
end

function draw(shape, arguments) return fill("pictures/shapes/" .. shape .. ".svg", arguments) end

-- A whole picture of a shape, or of a text of SVG that was drawn by `paint`.
function picture(w, h, shape, arguments)
    definitions = {}
    local scope = {w = w, h = h}
    for key, value in pairs(arguments or {}) do scope[key] = value end
    local body = type(shape) == "function" and shape(scope) or draw(shape, scope)
    local text = ""
    for i, definition in ipairs(definitions) do
        text = text .. definition:gsub('id="%$"', 'id="d' .. i .. '"', 1)
    end
    return ('<svg xmlns="http://www.w3.org/2000/svg" width="%g" height="%g" viewBox="0 0 %g %g"><defs>%s</defs>%s</svg>')
        :format(w, h, w, h, text, body)
end
