-- Plain plates in place of the sprites of an `eventLook`, for an event that lacks one.
for _, name in ipairs{"event_medallion", "activityIcon", "event_poster", "event_art", "event_ribbon", "event_time_ribbon",
                      "introduceTitle", "collect_bonus", "tier_tile", "collect_stage", "collect_foot_left",
                      "collect_foot_right"} do
    sprite(name, 32, 32, "plate", {colour = purple, opacity = name == "event_art" and 0 or 1}, {border = 15, density = 1})
end
