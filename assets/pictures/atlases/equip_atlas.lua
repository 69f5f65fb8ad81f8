-- Cannons for attacks and shovels for raids, a picture for each level.
for level = 1, 13 do
    for name, shape in pairs{gun = "cannon", shovel = "shovel"} do
        sprite(("icon_%s_%d"):format(name, level), 72, 72, shape, {level = level}, {density = 2.5, drawn = 100})
        sprite(("icon_%s_%d_big"):format(name, level), 120, 120, shape, {level = level}, {density = 1.5, drawn = 100})
    end
end
