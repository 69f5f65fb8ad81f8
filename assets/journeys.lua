-- The bundles of the voyages and the road race, which bring their own sounds. Both voyages are made from one set of
-- views; what lies in journeys/voyage_gem takes the place of the coin voyage's.
local sounds = require "sounds.journeys"

local function bundle(name, clips, ...)
    local byName, parts = {}, {}
    for _, folder in ipairs{...} do
        for _, part in ipairs(files("journeys/" .. folder)) do byName[part.name] = part end
    end
    for clipName, clip in pairs(clips) do
        byName[clipName] = {name = clipName .. ".ogg", sound = score(table.unpack(clip, 1, 4))}
    end
    for _, part in pairs(byName) do table.insert(parts, part) end
    table.sort(parts, function(a, b) return a.name < b.name end)
    write("content/Activity/" .. name .. ".ab", parts)
end

bundle("voyage", sounds.voyage, "voyage")
bundle("voyage_gem", sounds.voyage, "voyage", "voyage_gem")
bundle("west_rush", sounds.road, "west_rush")
