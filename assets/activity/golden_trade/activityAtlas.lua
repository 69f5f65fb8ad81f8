require "pictures.event_look"

local function card(x, y, size, turn, symbol) return {"card", x, y, size, size * 1.32, {colour = gold, symbol = symbol, star = red}, turn} end
eventLook{
    colour = "#C2571A", accent = "#F2A60E",
    icon = {card(36, 46, 44, -14), card(64, 46, 44, 14), {"arrow", 66, 76, 34, 34}, {"arrow", 34, 76, 34, 34, {colour = blue}, 180}},
    art = {{"hoard", 110, 330, 190, 132}, card(200, 250, 140, -12), card(360, 250, 140, 12), {"arrow", 490, 280, 100, 100},
           {"arrow", 70, 220, 100, 100, {colour = blue}, 180}, scattered("sparkle", {{280, 150, 70}, {450, 170, 44}})},
}
sprite("iconBack", 60, 60, "event/medallion", {colour = "#C2571A"}, {drawn = 100})
sprite("golden_trade_golden_title", 460, 104, "ribbon", {colour = "#F2A60E"})
