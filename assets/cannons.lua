-- The cannon of each level: as the slot announces it, as the player aims it, and its ball.
local metals = require "cannons.metals"

local function view(name, file, level)
    return {name = name .. ".xml", text = fill("cannons/" .. file, {name = name, level = level, spark = light(metals[level].body, .4)})}
end

local cannons = {{name = "animations/cannon.xml", file = "cannons/animations/cannon.xml"}, atlas("attack_pao_atlas", function()
    sprite("attack_carriage", 240, 300, "cannonrear")
    for level = 1, #metals do sprite("attack_barrel" .. level, 240, 300, "cannonrear", {level = level}) end
end)}
local balls = {atlas("attack_paodan_atlas", function() sprite("attack_ball", 110, 110, "bomb") end)}

for level = 1, #metals do
    table.insert(cannons, view("attack_pao_" .. level, "cannon.xml", level))
    table.insert(balls, view("Attack_paodan_" .. level, "ball.xml", level))

    local sign = "slot_result_attack_" .. level
    write(("package/ShareAnimation/%s.ab"):format(sign), {view(sign, "sign.xml", level), atlas(sign .. "_atlas", function()
        sprite("weapon_bomb", 300, 300, "bomb", {}, {drawn = 100})
        sprite("weapon_cannon" .. level, 380, 380, "cannon", {level = level}, {drawn = 100})
    end)})
end
write("package/ShareAnimation/attack_pao.ab", cannons)
write("package/ShareAnimation/attack_paodan.ab", balls)
