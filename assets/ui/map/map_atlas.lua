for badge, symbol in ipairs{"🥉", "🥈", "🥇"} do sprite("map_badge" .. badge, 44, 41, "symbol", {symbol = symbol}) end
sprite("map_lock", 68, 64, "symbol", {symbol = "🔒"})
sprite("map_ship", 130, 130, "island/chart", {part = "ship"})
sprite("map_path", 180, 330, "island/chart", {part = "route"}, {density = 1.5})
sprite("map_plate", 96, 52, "island/chart", {part = "plate"}, {border = 24})
sprite("map_edge", 44, 64, "island/chart", {part = "edge"})
sprite("map_compass", 150, 150, "island/chart", {part = "compass"})
sprite("map_coming_soon", 300, 220, "island/chart", {part = "unknown"}, {density = 1.5})
sprite("map_sea", 640, 1200, "island/chart", {part = "sea"}, {density = 1})
