-- The side menu: its board, its rows and their icons.
sprite("menu_board", 430, 1136, "menuboard", {}, {density = 1.2})
sprite("menu_plank", 320, 60, "menuplank")
sprite("menu_plank_play", 320, 60, "menuplank", {colour = "#C4F08C"})
sprite("menu_window", 350, 170, "seawindow", {edge = dark(wood, .64), horizon = .6})
for name, symbol in pairs{
    play = "🎰", island = "🏝️", build = "🔨", map = "🗺️", cards = "🃏", shop = "🛒", news = "📰", gifts = "🎁", friends = "👫",
    invite = "💌", leaderboard = "🏆", wheel = "🎡", bonus = "💰", settings = "⚙️", debug = "🐞",
} do
    sprite("menu_icon_" .. name, 76, 72, function(size)
        return ('<g filter="%s">%s</g>'):format(shadow(2, 1.2, ink, .6), draw("symbol", {w = size.w, h = size.h, symbol = symbol, scale = .9}))
    end)
end
