-- The wheel of free spins on its fairground stand, and the pictures of the offers.
sprite("ad_wheel_face", 520, 520, "store/wheel")
for part, size in pairs{rim = 600, lights = 600} do
    sprite("ad_wheel_" .. part, size, size, "island/fair", {part = part}, {density = part == "lights" and 1 or 2})
end
sprite("ad_wheel_stand", 520, 240, "island/fair", {part = "stand"}, {density = 1.5})
sprite("ad_wheel_pointer", 72, 96, "island/fair", {part = "pointer"})
sprite("ad_wheel_hub", 124, 128, "entrance", {colour = blue, shape = "bolt"})
sprite("ad_repair_house", 280, 280, "items/cottage", {}, {drawn = 100, density = 1.5})
sprite("ad_repair_mallet", 170, 170, "items/mallet", {}, {drawn = 100, density = 1.5})
