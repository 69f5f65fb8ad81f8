require "pictures.event_look"

eventLook{
    colour = "#123F9E", accent = "#F0A000",
    icon = {emojiAt("🏁", 68, 34, 46, 10), emojiAt("🐠", 46, 56, 70)},
    art = {emojiAt("🏁", 96, 110, 170, -14), emojiAt("🐬", 330, 150, 300), emojiAt("🐠", 130, 276, 190, 6),
           emojiAt("🐢", 446, 300, 180, -6),
           scattered("event/soap_bubble", {{510, 90, 60}, {474, 36, 36}, {262, 330, 50}, {30, 220, 40}, {528, 190, 34}})},
}
for name, symbol in pairs{race = "🏁", reef = "🐚", cup = "🏆"} do
    sprite("promotion_" .. name, 84, 80, "symbol", {symbol = symbol})
end
