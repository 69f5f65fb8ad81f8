require "pictures.event_look"

eventLook{colour = "#2B4FC4", accent = red, icon = {{"collect/bird", 50, 50, 80, 80}}}
sprite("target_shooting_icon", 80, 80, "items/target", {}, {density = 2.4})
sprite("target_shooting_icon_big", 128, 128, "items/target")

-- One bird at several angles: it turns to its back, and on to its front, and topples.
local function bird(name, pose) sprite(name, 170, 170, "collect/bird", pose, {density = 1.5}) end
bird("turkey_shooting_item1", {})
bird("turkey_shooting_item2", {turned = 180, colour = purple})
for frame = 2, 24, 2 do bird(("huoji_%02d"):format(frame), {turned = frame <= 14 and frame * 180 / 14 or 180 + (frame - 14) * 18}) end
for frame = 1, 7, 2 do bird(("huojidao_%02d"):format(frame), {toppled = 22 + frame * 8}) end

sprite("shooting_back", 900, 1420, "collect/booth", {}, {density = .9})
sprite("shooting_front", 900, 1420, "collect/booth", {front = true}, {density = 1})
sprite("shooting_rules", 620, 900, "event/poster", {colour = "#2B4FC4"}, {density = 1})
sprite("shooting_notice", 560, 620, "event/poster", {colour = "#2B4FC4"}, {density = 1})
sprite("shooting_awning", 600, 140, "awning", {}, {density = 1.2})
sprite("shooting_carriage", 240, 300, "cannonrear", {}, {density = 1.5})
sprite("shooting_barrel", 240, 300, "cannonrear", {level = 6}, {density = 1.5})
sprite("shooting_ball", 90, 90, "dot", {colour = "#4A567A"})
sprite("shooting_blast", 160, 160, "blast")
sprite("shooting_dust", 64, 64, "puff", {}, {drawn = 100})
sprite("shooting_bag", 110, 110, "bag", {}, {drawn = 128})
sprite("shooting_button", 150, 150, "event/medallion", {colour = green})
sprite("shooting_info", 68, 68, "infobadge", {}, {drawn = 40, density = 2})
