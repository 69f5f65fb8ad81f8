require "pictures.event_look"

eventLook{
    colour = "#8B43E6", accent = "#17A9C9",
    icon = {emojiAt("📖", 46, 54, 72), {"arrow", 70, 36, 48, 48, {}, -90}},
    art = {emojiAt("📖", 280, 226, 400),
           {"card", 200, 200, 116, 156, {colour = blue, symbol = "🐠"}, -7}, {"card", 360, 200, 116, 156, {colour = gold, symbol = "🦀"}, 7},
           {"check", 400, 264, 64, 64}, {"check", 240, 264, 64, 64},
           {"arrow", 486, 96, 150, 150, {}, -90}, {"arrow", 70, 120, 104, 104, {}, -90},
           {"pile", 92, 304, 190, 180, {thing = "coin", size = 4}}, {"pile", 472, 304, 180, 170, {thing = "bolt", size = 3}},
           scattered("sparkle", {{280, 50, 64}, {150, 46, 42}})},
}
