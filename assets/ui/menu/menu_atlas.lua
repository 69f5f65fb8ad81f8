-- The side menu: its board, its rows and their icons.
sprite("menu_board", 430, 1136, "menuboard", {}, {density = 1.2})
sprite("menu_plank", 320, 60, "menuplank")
sprite("menu_plank_play", 320, 60, "menuplank", {colour = "#C4F08C"})
sprite("menu_window", 350, 170, "seawindow", {edge = dark(wood, .64), horizon = .6})

local function icon(name, shape, about)
    sprite("menu_icon_" .. name, 76, 72, function(size)
        about.w, about.h = size.h * .92, size.h * .92
        return ('<g filter="%s"><g transform="translate(5 2)">%s</g></g>'):format(shadow(2, 1.2, ink, .6), draw(shape, about))
    end)
end
icon("cards", "event/collage", {things = {{"cardfan", 33, 33, 52, 52}}})
icon("shop", "bigchest", {colour = purple, open = true})
icon("gifts", "gift", {})
icon("wheel", "daily/wheel_icon", {})
for name, symbol in pairs{
    play = "🎰", island = "🏝️", build = "🔨", map = "🗺️", news = "📰", friends = "👫", invite = "💌", leaderboard = "🏆",
    bonus = "💰", settings = "⚙️", debug = "🐞",
} do
    icon(name, "symbol", {symbol = symbol, scale = 1.04})
end
