require "pictures.event_look"

-- The event that isn't there yet, or that the app doesn't know.
eventLook{
    colour = "#6A7BD8", accent = "#F0603A",
    icon = {{"gift", 50, 50, 70, 70, {colour = pink}}},
    art = {{"event/burst", 280, 215, 460, 370, {colour = gold}}, {"gift", 220, 226, 280, 280, {colour = pink}, -6},
           {"captain", 430, 250, 220, 242}, emojiAt("❓", 80, 110, 110, -16), emojiAt("🎉", 76, 300, 120),
           scattered("sparkle", {{350, 70, 64}, {170, 46, 44}})},
}
sprite("event_drop", 32, 32, "event/soap_bubble", {}, {drawn = 100})
sprite("event_plus", 72, 72, "plus")
sprite("event_boom", 300, 130, "event/burst", {colour = red, plain = true})
