require "pictures.event_look"

eventLook{
    colour = "#45B649", accent = "#F2662B",
    icon = {{"dog/head", 46, 54, 84, 84, {eyes = "open", mouth = "pant", gaze = 1}}, {"dog/bee", 82, 20, 36, 36, {wings = -20}, 50}},
}
sprite("dog_token", 128, 128, "dog/head", {eyes = "happy", mouth = "pant"})
sprite("dog_energy", 80, 80, "dog/screen", {part = "energy"}, {drawn = 100})
sprite("dog_energy_big", 128, 128, "dog/screen", {part = "energy"}, {drawn = 100})

-- The dog and the bees
for name, face in pairs{
    ["1"] = {eyes = "open", mouth = "smile"}, ["2"] = {eyes = "open", mouth = "pant", ears = 6},
    ["3"] = {eyes = "open", mouth = "pant"}, ["4"] = {eyes = "open", mouth = "smile", gaze = -1, ears = 3},
    ["5"] = {eyes = "open", mouth = "smile", gaze = 1, ears = 3}, ["6"] = {eyes = "half", mouth = "smile"},
    ["7"] = {eyes = "shut", mouth = "smile"}, hurt = {eyes = "crossed", mouth = "wail", ears = -8},
    bite_1 = {eyes = "open", mouth = "wail", swell = 13, ears = 8}, bite_2 = {eyes = "shut", mouth = "wail", swell = 17},
    eat_1 = {eyes = "happy", mouth = "bone"}, eat_2 = {eyes = "happy", mouth = "chew", ears = 7},
} do
    sprite("head0_" .. name, 100, 100, "dog/head", face)
end
for i, wings in ipairs{-30, -10, 15, 35, 0} do sprite("bee0_" .. i, 44, 44, "dog/bee", {wings = wings}) end

-- The landscape
for pattern = 0, 2 do sprite("earth_" .. pattern, 45, 45, "dog/tile", {part = "earth", pattern = pattern}) end
for name, part in pairs{turf = "turf", slope_bare = "slope", magma = "magma", magma_glow = "embers", water = "water",
                        water_top = "waves", spikes = "spikes", ice = "ice", ice_cracks = "cracks"} do
    sprite(name, 45, 45, "dog/tile", {part = part})
end
sprite("slope_grass", 45, 45, "dog/tile", {part = "slope", grass = true})
sprite("forbidden", 44, 44, "dog/tile", {part = "forbidden"})

-- The things in it: width, height, and the part if it has another name
for name, p in pairs{
    hive = {72, 92}, branch = {224, 72}, spike_ball = {54, 54}, hook = {36, 36}, spider = {48, 48}, spider_legs = {80, 70},
    hole = {120, 120}, hole_swirl = {96, 96, "swirl"}, dog_bomb = {56, 64, "bomb"}, plank = {260, 18}, crate = {44, 44},
    boulder = {88, 88}, mill = {180, 180}, fan = {132, 88}, fan_blades = {64, 64, "blades"}, wind = {32, 32},
    balloon = {64, 70}, string = {6, 20}, way = {28, 24}, smoke = {60, 60}, shard = {22, 22}, flash = {160, 160},
} do
    sprite(name, p[1], p[2], "dog/piece", {part = p[3] or name})
end
for cells = 3, 5 do sprite("platform_" .. cells, 44 * cells, 42, "dog/piece", {part = "platform"}) end
for i, colour in ipairs{"#E3B979", gold, pink} do sprite("bone_" .. i, 62, 30, "dog/piece", {part = "bone", colour = colour}) end
for i, sag in ipairs{0, 12, -10} do sprite("boundingtable_" .. i - 1, 134, 72, "dog/piece", {part = "table", sag = sag}) end

-- The path
for name, colour in pairs{passed = green, current = yellow, unlock = grey} do
    sprite("dog_stage_" .. name, 76, 76, "dog/screen", {part = "stage", colour = colour})
end
