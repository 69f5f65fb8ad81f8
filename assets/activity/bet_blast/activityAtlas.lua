require "pictures.event_look"

eventLook{
    colour = "#D92654", accent = "#5B3BD6",
    icon = {emojiAt("🔥", 34, 64, 44, 45), emojiAt("🚀", 54, 46, 76)},
    art = {{"event/burst", 280, 215, 480, 380, {colour = "#7A4DF0", core = pink}},
           emojiAt("🎰", 150, 262, 220, -10), emojiAt("🔥", 262, 286, 150, -135), emojiAt("🚀", 356, 166, 290),
           scattered("bolt", {{84, 110, 110, -14}, {480, 296, 110, 14}, {212, 70, 70, 8}}),
           scattered("sparkle", {{500, 190, 56}, {296, 60, 48}})},
}
