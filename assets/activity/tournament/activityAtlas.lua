require "pictures.collect_look"

local wine, silver, bronze = "#B01E36", "#C9D4E4", "#E0904E"
local function trophy(x, y, size, colour, turn) return {"tournament/trophy", x, y, size, size, {colour = colour}, turn} end

eventLook{
    colour = wine, accent = "#E8960F", icon = {trophy(50, 50, 84)},
    art = {{"tournament/laurel", 280, 220, 540, 290}, trophy(138, 276, 160, silver, -12), trophy(422, 276, 160, bronze, 12),
           trophy(280, 196, 320), scattered("sparkle", {{110, 90, 60}, {452, 70, 72}, {372, 30, 40}})},
}
countedSymbol("tournament/trophy", gold)
sprite("activityIconSmall", 48, 48, "tournament/trophy")

sprite("tournament_board", 616, 880, "event/poster", {colour = "#8E0A1E"}, {density = 1.2})
sprite("tournament_well", 72, 72, "plate", {colour = dark(wine, .68), radius = 24}, {border = 26})
sprite("tournament_row", 540, 88, "tournament/row", {colour = "#FBE7C4", rim = "#C98A45"})
sprite("tournament_own_row", 540, 88, "tournament/row", {colour = "#FFC62E", rim = "#FFF7C8"})
sprite("tournament_bar_back", 80, 40, "barback", {colour = gold}, {border = 19})
sprite("tournament_bar", 64, 32, "bar", {colour = gold}, {border = 15})
sprite("tournament_info", 68, 68, "infobadge", {}, {drawn = 40, density = 2})

local function title(name, centre)
    sprite(name, 420, 210, "event/collage", {lifted = true, things = {
        {"tournament/laurel", 210, 116, 380, 170}, centre, scattered("sparkle", {{104, 44, 40}, {322, 36, 50}})}}, {density = 1.5})
end
title("title_top3", trophy(210, 102, 190))
title("title_top10", trophy(210, 108, 170, silver))

local boxes = require "gift_boxes.colours"
for i, metal in ipairs{gold, silver, bronze} do
    sprite("box" .. i .. "_small", 80, 80, "giftpart", {colour = boxes[i][1], band = boxes[i][2], pattern = i - 1}, {density = 2})
    sprite("rankIcon" .. i, 64, 72, "social/medal", {colour = metal}, {density = 2})
    sprite("final_reward" .. i .. "_name_back", 300, 100, "ribbon", {colour = dark(metal, .12)}, {density = 1.5})
end
sprite("final_reward_name_back", 300, 100, "ribbon", {colour = blue}, {density = 1.5})
