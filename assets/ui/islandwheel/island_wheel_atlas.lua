-- The two wheels of the random building, on their fairground stand.
for part, size in pairs{big = 520, small = 250, rim = 600, lights = 600, hub = 76} do
    sprite("island_wheel_" .. part, size, size, "island/fair", {part = part}, {density = part == "lights" and 1 or 1.5})
end
sprite("island_wheel_stand", 520, 240, "island/fair", {part = "stand"}, {density = 1.5})
sprite("island_wheel_pointer", 72, 96, "island/fair", {part = "pointer"})
sprite("island_wheel_bunting", 860, 130, "island/fair", {part = "bunting"}, {density = 1})
