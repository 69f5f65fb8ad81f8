-- What stands behind the scenes, large enough for the widest tablet and the longest phone, and the curtain between them.
sprite("scenery_beach", 860, 1500, "beach", {horizon = .4, shore = .72}, {density = 1})
sprite("scenery_sea", 860, 1500, "waves", {}, {density = .75})
sprite("scenery_curtain", 560, 1600, "cloudbank", {}, {density = .75})
