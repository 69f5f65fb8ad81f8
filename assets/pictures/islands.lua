-- The looks of the islands, by their resource names. Buildings are drawn from these by the shapes house, statue,
-- garden, kennel and harbour, each in five levels.
return {
    madagascar = {
        wall = "#F7E3B5", roof = "#E8B04A", trim = "#B5632B", roofStyle = "thatch", towerStyle = "thatch",
        grass = "#7CC850", ground = "#F0C57A", plants = {"🌺", "🌿"}, trees = {"🌴", "🌳"}, statue = "🗿",
        animal = "🐒", vehicles = {"🛶", "⛵", "🚤", "🛥️", "🛳️"},
    },
    egypt = {
        wall = "#F2CF93", roof = "#3C9BD8", trim = "#C9543B", roofStyle = "flat", towerStyle = "dome",
        grass = "#D9C65A", ground = "#F4CF85", plants = {"🌵", "🌼"}, trees = {"🌴", "🌵"}, statue = "🐈",
        animal = "🐪", vehicles = {"🛶", "🛻", "🚙", "🚁", "🚀"}, road = true,
    },
}
