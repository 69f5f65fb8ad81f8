require "pictures.event_look"

eventLook{colour = "#2FA345", accent = "#2456C9", icon = {{"match/ball", 50, 52, 72, 72, {}, 12}}}

sprite("match_stadium", 624, 1030, "match/stadium", {horizon = 200}, {density = 1.2})
sprite("match_ground", 580, 680, "match/stadium", {horizon = 170}, {density = 1.2})
sprite("match_ticket", 560, 240, "match/ticket", {tear = 154}, {density = 1.5})
sprite("match_slip", 560, 186, "match/ticket", {tear = 120}, {density = 1.5})
sprite("match_ball", 128, 128, "match/ball")
sprite("match_goal", 480, 320, "match/goal", {}, {density = 1.5})
sprite("match_draw", 96, 90, "symbol", {symbol = "🤝"})
sprite("match_stamp_lost", 150, 66, "match/stamp", {colour = "#D23445"})
sprite("match_stamp_paid", 150, 66, "match/stamp", {colour = "#12980F"})
sprite("match_info", 68, 68, "infobadge", {}, {drawn = 40, density = 2})

-- A flag of the emoji font is its country's letters as regional indicators, or its region's as tags.
local function shifted(letters, base) return (letters:gsub(".", function(c) return utf8.char(base + c:byte()) end)) end
for code in ("QA EC SN NL IR US AR SA MX PL FR DK TN AU ES DE JP CR BE CA MA HR BR RS CH CM PT GH UY KR"):gmatch("%u+") do
    sprite("team_" .. code, 96, 90, "symbol", {symbol = shifted(code, 0x1F1E6 - 65)})
end
for team, region in pairs{England = "gbeng", Wales = "gbwls"} do
    sprite("team_" .. team, 96, 90, "symbol", {symbol = "🏴" .. shifted(region .. "\127", 0xE0000)})
end
