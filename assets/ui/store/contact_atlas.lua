-- The captain's offer of help after a purchase that failed.
require "pictures.event_look"
sprite("contact_window", 500, 320, "seawindow", {beach = true, horizon = .6})
sprite("contact_things", 500, 240, "event/collage", {lifted = true, things = {
    emojiAt("🛟", 122, 176, 112, -10), emojiAt("📬", 376, 176, 116)}})
sprite("contact_letter", 120, 113, "symbol", {symbol = "💌"})
