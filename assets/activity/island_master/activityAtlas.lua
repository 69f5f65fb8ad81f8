require "pictures.event_look"
local islands = require "islands.looks"

eventLook{
    colour = "#3EA936", accent = "#8B43E6",
    icon = {emojiAt("🏝️", 50, 58, 66), emojiAt("👑", 52, 24, 46, 10)},
    art = {{"event/homestead", 280, 250, 440, 294, {theme = islands.egypt}}, emojiAt("👑", 400, 82, 170, 18),
           emojiAt("🏆", 84, 256, 170, -10), {"chest", 478, 300, 140, 130, {open = true}},
           scattered("star", {{120, 96, 76, -14}, {196, 46, 50, 10}, {516, 180, 54, 16}}),
           scattered("sparkle", {{300, 40, 56}, {40, 150, 46}})},
}
