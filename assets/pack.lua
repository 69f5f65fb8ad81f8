-- What there is to pack, and where it goes. Run by tools/pack at every build; only what has changed is made again.
-- `package` is what the app brings along, `content` what the content server delivers.
require "pictures.draw"
require "sounds.score"
local languages = require "languages"

-- The sprites that a Lua file lists, as one atlas of its name:
--   sprite("common_panel", 160, 160, "panel", {colour = blue}, {border = 60})
-- is the shape panel, 160 units wide and high. Last comes what the sprite has besides: a border, a pivot (px, py), pixels
-- for a unit (density), or the width at which the shape is drawn before it is scaled (drawn).
function atlas(name, list)
    local sprites = {}
    function sprite(name, w, h, shape, arguments, extra)
        local entry = {name = name, w = w, h = h}
        for key, value in pairs(extra or {}) do entry[key] = value end
        local scale = (entry.drawn or w) / w
        entry.svg = picture(w * scale, h * scale, shape, arguments)
        table.insert(sprites, entry)
    end
    list()
    return {name = name, sprites = sprites}
end

local function addSounds(parts, clips)
    for name, clip in pairs(clips) do table.insert(parts, {name = name .. ".ogg", sound = score(table.unpack(clip, 1, 4))}) end
end

-- All files below a folder, as parts of a bundle. A Lua file among them is an atlas, but sounds.lua returns scores by name.
function files(folder, prefix)
    local parts = {}
    for _, name in ipairs(list(folder)) do
        local path, atlasName = folder .. "/" .. name, name:match("(.+)%.lua$")
        local code = atlasName and assert(load(read(path), "=" .. path))
        if name == "sounds.lua" then
            addSounds(parts, code())
        else
            table.insert(parts, code and atlas(atlasName, code) or {name = (prefix or "") .. name, file = path})
        end
    end
    return parts
end

-- A bundle for each folder right below one. `made` has further parts, by the name of the folder.
function bundles(folder, target, made)
    local done = {}
    for _, name in ipairs(list(folder)) do
        local sub = name:match("^(.-)/")
        if sub and not done[sub] then
            local parts = files(folder .. "/" .. sub)
            for _, part in ipairs(made and made[sub] or {}) do table.insert(parts, part) end
            write(target .. sub .. ".ab", parts)
        end
        done[sub or ""] = true
    end
end

-- Files of the content server that a first start finds in the app's package.
local brought = {"Version/inapp_local.version"}
function bring(path)
    table.insert(brought, path)
    seed(path)
end

-- Screens
bundles("ui", "package/UI/")
write("package/UI/font.ab", {{name = "Killarney-7.ttf", file = "/usr/share/fonts/truetype/quicksand/Quicksand-Bold.ttf"}})

-- Sprites that all screens share, an atlas a bundle
for _, part in ipairs(files("pictures/atlases")) do write("package/" .. part.name .. ".ab", {part}) end

-- Tables: one built-in bundle, and a file each that the server can replace
local tables = languages.complete(files("tables"))
write("package/Config/configs.ab", tables)
for _, part in ipairs(tables) do
    write("content/Config/" .. part.name, {part})
    bring("Config/" .. part.name)
end

-- Sounds, played from their scores
local sounds = {}
addSounds(sounds, require "sounds.clips")
addSounds(sounds, require "sounds.music")
write("package/Audios/audios.ab", sounds)

-- Timed events, offers, the items that lead to events, and the effects that the app brings along
bundles("activity", "content/Activity/", {save_the_dog = (require "dog_levels")})
bundles("offer", "content/SpecialOffer/")
bundles("extra", "content/Extra/")
bundles("effects", "package/ShareAnimation/")

-- The patch script, when there is one. Its first line names it: the MD5 of all that follows.
for _, name in ipairs(list("patch")) do
    local script = name == "game.lua" and read("patch/game.lua")
    if script then write("content/Lua/game.lua", {{name = "", text = "--" .. md5(script) .. "\n" .. script}}) end
end

require "islands"
require "cards"
require "gift_boxes"
require "cannons"
require "facebook"
require "voyages"

-- Built into the app, by path
local resources = files("resources")
for _, folder in ipairs{"animations", "scenes"} do
    for _, part in ipairs(files(folder, folder .. "/")) do table.insert(resources, part) end
end
for _, part in ipairs(files("ui/common", "common/")) do table.insert(resources, part) end
for _, part in ipairs(tables) do  -- the strips of the slots, which no download changes
    if part.name:match("^slot_reels") then table.insert(resources, {name = "Slot/" .. part.name, file = part.file}) end
    -- The stand-in for the phone's store knows the prices from here.
    if part.name == "products.json" then table.insert(resources, {name = "Billing/" .. part.name, file = part.file}) end
end
table.insert(resources, {name = "AppIcon.png", w = 128, h = 128, density = 1, svg = picture(128, 128, "appicon")})
table.sort(brought)
table.insert(resources, {name = "CopyingFileList.txt", text = table.concat(brought, "\n") .. "\n"})
write("package/resources.ab", resources)
