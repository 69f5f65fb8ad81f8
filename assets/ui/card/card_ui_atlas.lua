-- The buttons of the album and the pictures of its popups.
local function collage(name, w, h, things) sprite(name, w, h, "event/collage", {things = things, lifted = true}, {density = 1.5}) end
local function card(x, y, size, turn, colour, symbol) return {"card", x, y, size, size * 1.32, {colour = colour, symbol = symbol}, turn} end

collage("album_past", 100, 100, {{"cards/cover", 40, 48, 62, 76, {colour = yellow}, -12}, {"cards/cover", 62, 54, 62, 76, {colour = purple}, 8}})
collage("album_trade", 100, 100, {{"cardfan", 43, 37, 58, 52}, {"bigchest", 58, 62, 70, 70, {colour = blue, band = white}}})
collage("album_store", 100, 100, {{"bigchest", 48, 50, 88, 88, {colour = purple}}, {"plus", 80, 76, 34, 34}})
collage("card_art_chest", 460, 300, {card(96, 150, 104, -26, blue, "🐠"), card(364, 150, 104, 26, green, "🍉"), card(176, 98, 104, -11, red, "🦜"),
                                     card(284, 98, 104, 11, gold, "🐚"), {"bigchest", 230, 204, 190, 190, {open = true}}})
collage("card_art_trade", 460, 260, {{"cardfan", 108, 130, 154, 132}, {"star", 50, 52, 50, 50}, {"star", 160, 44, 60, 60}, {"arrow", 236, 140, 76, 76},
                                     {"bigchest", 366, 130, 180, 180, {colour = purple, open = true}}})
collage("card_art_friends", 460, 260, {{"symbol", 76, 150, 140, 132, {symbol = "🦊"}}, {"symbol", 384, 150, 140, 132, {symbol = "🐼"}},
                                       card(196, 124, 96, -12, blue, "🐬"), card(268, 124, 96, 12, gold, "👑"),
                                       {"arrow", 230, 224, 60, 60}, {"sparkle", 120, 50, 50, 50}, {"sparkle", 350, 46, 40, 40}})
collage("card_art_sent", 400, 260, {card(160, 100, 100, -14, blue, "🐬"), card(240, 96, 100, 12, red, "🦜"), {"symbol", 200, 172, 190, 178, {symbol = "💌"}},
                                    {"cards/seal", 310, 196, 84, 84}, {"sparkle", 64, 70, 54, 54}, {"sparkle", 340, 56, 44, 44}})
sprite("card_help_set", 108, 130, "cards/cover", {colour = green, symbols = {"🍌", "🍉", "🍍"}})
sprite("card_info", 70, 70, "infobadge", {}, {drawn = 40})
sprite("card_plus", 56, 56, "plus")
sprite("card_minus", 56, 56, function()
    return draw("cross", {w = 56, h = 56, empty = true}) .. '<path d="M17 27 H39" stroke="white" stroke-width="7" stroke-linecap="round"/>'
end)
sprite("card_stage_low", 512, 196, "cards/stage", {colour = blue})
sprite("card_stage", 494, 310, "cards/stage", {colour = blue})
sprite("card_felt", 96, 96, "cards/felt", {}, {border = 30})
for i, colour in ipairs{"#2FA8A0", blue, purple} do
    sprite("card_box_tile" .. i, 510, 196, "offer/tile", {colour = colour, foot = 270})
end
