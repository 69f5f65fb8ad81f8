-- The fairground with its two wheels.
local sharp = {density = 1.5}
sprite("fairground", 900, 1400, "daily/fairground", {}, {density = 1})
sprite("daily_wheel_face", 520, 520, "daily/wheel", {count = 8, fields = {"#3FA9F5", "#A377F2", "#6BCB3C", "#FF7FB0", "#1FC7A8", red, "#FFB03A", "#5B7BF0"}}, sharp)
sprite("daily_wheel_face_gold", 520, 520, "daily/wheel", {count = 8, rich = true, fields = {"#F2A814", "#7A2FD0"}}, sharp)
sprite("daily_wheel_rim", 600, 600, "island/fair", {part = "rim"}, sharp)
sprite("daily_wheel_rim_gold", 656, 656, "daily/part", {part = "goldrim"}, {density = 1.3})
sprite("daily_wheel_lights", 600, 600, "island/fair", {part = "lights"}, {density = .7})
sprite("daily_wheel_hub", 124, 124, "daily/part", {part = "hub", colour = red})
sprite("daily_wheel_pointer", 72, 96, "island/fair", {part = "pointer"})
sprite("daily_wheel_stand", 520, 240, "island/fair", {part = "stand"}, {density = 1.2})
sprite("daily_wheel_bunting", 860, 130, "island/fair", {part = "bunting"}, {density = 1})
