require "pictures.event_look"

eventLook{colour = purple, accent = "#F0603A", icon = {{"items/jigsaw", 50, 50, 76, 76}}}
sprite("puzzle_token", 80, 80, "items/jigsaw", {}, {density = 2.4, drawn = 100})
sprite("puzzle_token_big", 128, 128, "items/jigsaw", {}, {drawn = 100})
sprite("puzzle_frame", 610, 900, "event/poster", {colour = purple}, {density = 1.2})
sprite("puzzle_info", 68, 68, "infobadge", {}, {drawn = 40, density = 2})
for piece = 0, 8 do sprite("puzzle_cover" .. piece, 270, 270, "collect/cover", {column = piece % 3, row = piece // 3}, {density = 1.2}) end

for number, view in ipairs{
    {heaven = {sky, light(sky, .8)}, ground = {sea, dark(sea, .1), sand}, things = {
        emojiAt("☀️", 440, 66, 120), {"cloud", 110, 70, 170, 85}, emojiAt("⛵", 420, 270, 130), emojiAt("🌴", 96, 290, 260),
        {"captain", 260, 290, 240, 264}, {"bigchest", 410, 430, 150, 150, {open = true}}, emojiAt("🦀", 110, 456, 90)}},
    {heaven = {"#3FD0DC", "#1560B8"}, ground = {"#1878C8", "#14589E", sand}, things = {
        emojiAt("🐳", 150, 110, 200), emojiAt("🐠", 420, 90, 110), emojiAt("🐙", 270, 290, 220), emojiAt("🐢", 440, 250, 120),
        emojiAt("🐡", 70, 290, 100), {"collect/shell", 100, 444, 110, 110}, emojiAt("⚓", 420, 430, 130, 16)}},
    {heaven = {"#3B2A9E", "#FF8FBC", "#FFD58A"}, ground = {light(leaf, .2), leaf, dark(leaf, .15)}, things = {
        emojiAt("🌙", 70, 70, 100), emojiAt("🐉", 410, 110, 170), emojiAt("🏰", 240, 260, 290), emojiAt("🌳", 56, 340, 130),
        emojiAt("🦄", 420, 420, 150), emojiAt("🌷", 100, 460, 80), scattered("sparkle", {{190, 50, 50}, {290, 70, 36}})}},
} do
    sprite("puzzle_picture" .. number - 1, 510, 510, "collect/view", view, {density = 1.5})
end
