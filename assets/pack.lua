-- What there is to pack, and where it goes. Run by tools/pack at every build; only what has changed is made again.
-- `package` is what the app brings along, `content` what the content server delivers.
require "pictures.draw"

-- All files below a folder, as parts of a bundle.
local function files(folder, prefix)
    local parts = {}
    for _, name in ipairs(list(folder)) do
        table.insert(parts, {name = (prefix or "") .. name, file = folder .. "/" .. name})
    end
    return parts
end

-- The folders right below one, each with the parts of its bundle.
local function bundles(folder)
    local found = {}
    for _, name in ipairs(list(folder)) do
        local sub = name:match("^(.-)/")
        if sub then found[sub] = found[sub] or files(folder .. "/" .. sub) end
    end
    return pairs(found)
end

-- Screens: a bundle for each folder of templates.
for folder, parts in bundles("ui") do write("package/UI/" .. folder .. ".ab", parts) end
write("package/UI/font.ab", {{name = "Killarney-7.ttf", file = "/usr/share/fonts/truetype/quicksand/Quicksand-Bold.ttf"}})

-- Tables: one built-in bundle, and a file each that the server can replace.
local tables = files("tables")
write("package/Config/configs.ab", tables)
for _, part in ipairs(tables) do write("content/Config/" .. part.name, {part}) end

-- Sprite atlases: each file of pictures/atlases lists the sprites of one:
--   sprite("common_panel", 160, 160, "panel", {colour = blue}, {border = 60})
-- is the shape panel, 160 units wide and high. Last come what the sprite has besides: a border, a pivot (px, py),
-- pixels for a unit (density), or the width at which the shape is drawn before it is scaled (drawn).
for _, file in ipairs(list "pictures/atlases") do
    local name = file:match("(.+)%.lua$")
    local sprites = {}
    function sprite(name, w, h, shape, arguments, extra)
        local entry = {name = name, w = w, h = h}
        for key, value in pairs(extra or {}) do entry[key] = value end
        local scale = (entry.drawn or w) / w
        entry.svg = picture(w * scale, h * scale, shape, arguments)
        table.insert(sprites, entry)
    end
    require("pictures.atlases." .. name)
    write("package/" .. name .. ".ab", {{name = name, sprites = sprites}})
end

-- Built into the app, by path.
local resources = files("resources")
for _, folder in ipairs{"animations", "scenes"} do
    for _, part in ipairs(files(folder, folder .. "/")) do table.insert(resources, part) end
end
for _, part in ipairs(files("ui/common", "common/")) do table.insert(resources, part) end
write("package/resources.ab", resources)

-- Sounds, played from their scores.
require "sounds.score"
local sounds = {}
for _, group in ipairs{(require "sounds.clips"), (require "sounds.music")} do
    for name, clip in pairs(group) do table.insert(sounds, {name = name .. ".ogg", sound = score(table.unpack(clip, 1, 4))}) end
end
table.sort(sounds, function(a, b) return a.name < b.name end)
write("package/Audios/audios.ab", sounds)
