-- The pets, what they eat and what they can do.
local parts = {  -- where each lies in the pet's frame: x, y, width, height. ui/common/PetRig.xml joins them.
    {"tail", 170, 150, 130, 160}, {"arm", 10, 160, 110, 130}, {"torso", 50, 140, 200, 180}, {"head", 40, 0, 220, 200},
    {"eyes", 80, 70, 140, 70}, {"lids", 80, 65, 140, 50}, {"mouth", 100, 135, 100, 50}, {"nose", 100, 105, 100, 70},
}
for id, row in ipairs{{"parrot", red}, {"shark", blue}, {"turtle", green}} do
    local pet, colour = table.unpack(row)
    for _, box in ipairs(parts) do
        local part, x, y, w, h = table.unpack(box)
        sprite(pet .. "_" .. part, w, h, "pets/part", {pet = pet, part = part, x = x, y = y}, {density = 1.8})
    end
    sprite("pet_" .. id, 200, 188, "pets/whole", {pet = pet}, {density = 2})
    sprite("pet_icon_" .. id, 80, 80, "pets/whole", {pet = pet}, {density = 2})
    sprite("pet_egg_icon" .. id, 80, 80, "egg", {colour = light(colour, 0.75), spot = colour})
    sprite("pet_egg" .. id, 220, 220, "egg", {colour = light(colour, 0.75), spot = colour}, {density = 2})
end
sprite("pet_egg_crack", 158, 88, "pets/props", {thing = "crack"})
sprite("pet_egg_shell", 40, 40, "pets/props", {thing = "shell"})
sprite("pet_nest", 260, 90, "pets/props", {thing = "nest"})

sprite("pet_skill_raid", 80, 80, "shovel", {level = 9}, {drawn = 100})
sprite("pet_skill_attack", 80, 80, "cannon", {level = 9}, {drawn = 100})
sprite("pet_skill_defend", 80, 80, "shield", {}, {drawn = 100})
sprite("pet_btn_green", 200, 88, "button", {colour = green}, {border = 40})
sprite("pet_btn_gray", 200, 88, "button", {colour = grey}, {border = 40})
sprite("pet_icon_food", 80, 80, "items/drumstick")
sprite("pet_icon_free_food", 80, 80, "pets/props", {thing = "apple"})
sprite("pet_icon_free_food_gray", 80, 80, "pets/props", {thing = "apple", faded = true})
sprite("pet_icon_exp", 80, 80, "items/potion")
sprite("pet_heart", 68, 64, "symbol", {symbol = "❤️"})
sprite("pet_clock", 40, 40, "merge/time")
