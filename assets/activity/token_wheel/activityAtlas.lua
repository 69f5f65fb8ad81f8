require "pictures.event_look"

local fields = {"#3FA9F5", "#FF7FB0", "#6BCB3C", "#FFB03A", "#A377F2", "#1FC7A8"}
local function token(x, y, size, turn) return {"items/wheeltoken", x, y, size, size, {}, turn} end

eventLook{colour = "#12A5B8", accent = purple, icon = {token(50, 50, 78), {"sparkle", 82, 20, 30, 30}}}
sprite("token_wheel_entrance", 100, 100, "event/collage", {things = {token(36, 58, 60, -20), token(60, 44, 70, 12)}})
sprite("token_wheel_icon", 80, 80, "items/wheeltoken", {}, {drawn = 100, density = 2.4})
sprite("token_wheel_icon_big", 128, 128, "items/wheeltoken", {}, {drawn = 100})

sprite("token_sky", 16, 256, function() return ('<rect width="16" height="256" fill="%s"/>'):format(fade("#0B3F8F", "#12A5B8", "#0A5C8C")) end)
sprite("token_rays", 400, 400, "rays", {count = 18, opacity = .6}, {density = 1.5})
sprite("token_face", 520, 520, "daily/wheel", {count = 12, fields = fields})
sprite("token_field_light", 520, 520, "daily/wheel", {count = 12, single = "#FFFBD8"}, {density = .7})
sprite("token_rim", 600, 600, "island/fair", {part = "rim"})
sprite("token_lights", 600, 600, "island/fair", {part = "lights"}, {density = .7})
sprite("token_pointer", 72, 96, "island/fair", {part = "pointer"})
sprite("token_hub", 132, 132, "daily/part", {part = "hub", colour = night})
sprite("token_stamp", 88, 88, "daily/part", {part = "stamp"})
sprite("token_chains", 500, 370, "daily/part", {part = "chains"}, {density = 1.2})
sprite("token_padlock", 150, 141, "symbol", {symbol = "🔒"})
sprite("token_rope", 24, 640, "event/rope", {colour = "#E0B070"}, {density = 1.2})
sprite("token_bag", 130, 130, "bag", {}, {drawn = 100})
sprite("token_cloud", 300, 150, "cloud", {}, {drawn = 200, density = 1})
sprite("token_tip_art", 420, 240, "event/collage", {lifted = true, things = {
    {"event/burst", 210, 120, 300, 230, {colour = "#12A5B8", core = "#9BF0FF"}},
    token(110, 150, 110, -18), token(310, 150, 110, 16), token(210, 115, 170),
    scattered("sparkle", {{70, 60, 48}, {350, 56, 56}})}}, {density = 1.5})
