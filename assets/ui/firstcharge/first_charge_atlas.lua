-- The poster of the first purchase.
sprite("first_charge_poster", 570, 800, "event/poster", {colour = "#8A3FD8"}, {density = 1.2})
sprite("first_charge_chest", 520, 433, "store/treasure", {colour = red, things = {"coin", "bolt", "coin", "gem"}}, {density = 1.5})
