for badge, symbol in ipairs{"🥉", "🥈", "🥇"} do sprite("map_badge" .. badge, 44, 41, "symbol", {symbol = symbol}) end
sprite("map_ship", 102, 96, "symbol", {symbol = "⛵"})
sprite("map_lock", 51, 48, "symbol", {symbol = "🔒"})
sprite("map_path", 24, 120, "steps")
sprite("map_coming_soon", 300, 200, "mapicon", {theme = require("islands.looks").madagascar}, {density = 1})
sprite("map_sea", 640, 640, "waves", {}, {density = 1})
