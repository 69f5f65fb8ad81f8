sprite("collect_peak", 620, 920, "collect/peak", {}, {density = 1.2})
sprite("collect_rope", 16, 700, "event/rope", {colour = "#C9B391"}, {density = 1.2})
sprite("collect_rope_climbed", 22, 700, "event/rope", {colour = gold}, {density = 1.2})
sprite("collect_medallion", 104, 104, "event/medallion", {colour = green})
sprite("collect_medallion_locked", 104, 104, "event/medallion", {colour = "#6A7BD8"})
sprite("collect_bonus", 116, 116, "event/burst", {colour = pink, plain = true})
sprite("event_info", 68, 68, "infobadge", {}, {drawn = 40, density = 2})
sprite("introduceTitle", 440, 104, "ribbon", {colour = purple})  -- of a collection that brings none
