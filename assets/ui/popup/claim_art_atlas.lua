-- What the newcomer's present and the compensation are about.
require "pictures.event_look"
sprite("beginner_art", 440, 250, "event/collage", {lifted = true, things = {
    emojiAt("🎉", 84, 150, 130, -20), emojiAt("🏝️", 356, 160, 140), {"gift", 220, 136, 210, 210, {colour = blue, band = gold}},
    scattered("star", {{120, 50, 54, -14}, {330, 48, 46, 16}})}}, {density = 1.5})
sprite("compensate_art", 440, 250, "event/collage", {lifted = true, things = {
    emojiAt("💐", 96, 156, 140, -22), emojiAt("🛠️", 346, 170, 116, 12), emojiAt("💌", 222, 136, 190, -6),
    scattered("sparkle", {{140, 48, 44}, {330, 60, 52}})}}, {density = 1.5})
