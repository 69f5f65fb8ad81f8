-- The eggs of parrot, shark and turtle.
for id, colour in ipairs{green, blue, "#1FC7A8"} do
    sprite("pet_egg" .. id, 220, 220, "egg", {colour = light(colour, 0.75), spot = colour}, {density = 1.5})
end
