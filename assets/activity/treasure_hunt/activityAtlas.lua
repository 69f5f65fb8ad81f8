require "pictures.collect_look"

eventLook{colour = "#14899A", accent = "#C2410C", icon = {{"collect/jar", 40, 52, 66, 70, {kind = 1}}, {"items/mallet", 66, 42, 58, 58}}}
countedSymbol("collect/scarab")
sprite("treasure_hunt_token", 80, 80, "items/mallet", {}, {density = 2.4})
sprite("treasure_hunt_token_big", 128, 128, "items/mallet")
for kind = 1, 5 do sprite("treasure_hunt_jar" .. kind, 100, 106, "collect/jar", {kind = kind}, {density = 2.4}) end
sprite("hunt_broken_jar", 100, 106, "collect/jar", {broken = true})
sprite("hunt_shard", 30, 30, function() return '<path d="M3 8 L24 2 28 20 12 28z" fill="#E0763A" stroke="#5B2518" stroke-width="3" stroke-linejoin="round"/>' end)
sprite("hunt_dust", 64, 64, "puff", {}, {drawn = 100})
sprite("hunt_hall", 1140, 1840, "collect/tomb", {}, {density = .8})
sprite("hunt_tablet", 628, 1080, "collect/tablet", {}, {density = 1.2})
sprite("hunt_door_up", 900, 1000, "collect/door", {upper = true}, {density = .8})
sprite("hunt_door_down", 900, 720, "collect/door", {}, {density = .6})
sprite("hunt_torch", 60, 100, "collect/torch")
sprite("hunt_flame", 54, 90, "collect/torch", {flame = true})
sprite("hunt_chest", 200, 200, "bigchest", {colour = gold, band = "#1FB8C9"})
sprite("hunt_chest_open", 200, 200, "bigchest", {colour = gold, band = "#1FB8C9", open = true})
sprite("hunt_bag", 110, 110, "bag", {}, {drawn = 128})
sprite("hunt_level", 64, 64, "event/medallion", {colour = "#6B4A5E"})
sprite("hunt_level_now", 76, 76, "event/medallion", {colour = "#FF7A1F"})
sprite("hunt_info", 68, 68, "infobadge", {}, {drawn = 40, density = 2})
sprite("hunt_attack", 60, 60, "bomb", {}, {drawn = 128})
sprite("hunt_raid", 60, 60, "chest", {colour = wood}, {drawn = 128})
