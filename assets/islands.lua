-- The islands: their views, the pictures of their buildings, the looks of their slots, and their icons on the map.
local looks = require "islands.looks"
local plan = require "islands.plan"

-- The kinds of buildings as the game calls them, and the shapes that draw them.
local kinds = {house = "house", statue = "statue", nature = "garden", pet = "kennel", vehicle = "harbour"}
local levels = 5
local size = {w = 220, h = 210}

-- The first island comes with the app, so that a new player starts without waiting.
local first = "madagascar"

for name, look in pairs(looks) do
    local folder = "Island/" .. name .. "/"
    local function deliver(file, parts)
        write("content/" .. folder .. file, parts)
        if name == first then bring(folder .. file) end
    end

    for kind, shape in pairs(kinds) do
        for level = 1, levels do
            local file = ("%s_texture/%s_%s%d"):format(name, name, kind, level)
            local about = {theme = look, level = level}
            deliver(file .. ".png", {{name = "", w = size.w, h = size.h, svg = picture(size.w, size.h, shape, about)}})
            about.building = shape
            deliver(file .. "_damaged.png", {{name = "", w = size.w, h = size.h, svg = picture(size.w, size.h, "damaged", about)}})
        end
    end

    local about = {island = name, look = look, kinds = kinds, plan = plan, levels = levels}
    local land = {theme = look, name = name, plan = plan, coast = plan.coast(name, look)}
    deliver(name .. "_island.ab", {
        {name = name .. "_island.xml", text = fill("islands/island.xml", about)},
        -- As an atlas, which is decoded in the background.
        atlas(name .. "_island_atlas", function()
            sprite(name .. "_ground", 720, 1040, "island/ground", land)
            sprite(name .. "_foam", 760, 1040, "island/foam", land, {density = .5})
            sprite(name .. "_site", size.w, size.h, "island/site", {theme = look})
        end),
    })
    deliver(name .. "_slot.ab", {
        {name = name .. "_slot.xml", text = fill("islands/slot.xml", about)},
        atlas(name .. "_slot_atlas", function()
            sprite(name .. "_slot_body", 540, 980, "cabinet", {theme = look})
            sprite("spin_back", 340, 200, "spin", {part = "ring", colour = look.machine})
            sprite("spin_front", 340, 200, "spin", {part = "front", colour = look.machine})
            sprite("symbol_raid", 128, 128, "chest", {colour = look.machine})
            sprite("symbol_treasure", 128, 128, "bag", {colour = look.trim == "#FFF3DF" and wood or look.trim})
        end),
        atlas(name .. "_icon_atlas", function()
            for kind, shape in pairs(kinds) do
                for level = 1, levels do
                    sprite(("%s_icon_%s%d"):format(name, kind, level), 128, 122, "island/icon",
                           {theme = look, level = level, building = shape}, {drawn = size.w, density = 2})
                end
            end
        end),
    })
    if name == first then
        bring(folder .. name .. ".version")
        bring(folder .. name .. "_local.version")
    end

    write("content/IslandMapIcon/map_item_icon_" .. name .. ".png",
          {{name = "", w = 300, h = 220, density = 1.5, svg = picture(300, 220, "mapicon", land)}})
end

-- What the player sees after the last island. The app brings it along.
write("content/Island/coming_soon/coming_soon_island.ab", {
    {name = "coming_soon_island.xml", file = "islands/coming_soon.xml"},
    {name = "coming_soon_land.png", w = 720, h = 1040, density = 2, svg = picture(720, 1040, "island/unknown", {plan = plan})},
})
bring("Island/coming_soon/coming_soon_island.ab")
