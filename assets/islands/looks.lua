-- The looks of the islands, by their resource names. Their buildings are drawn from these by the shapes house, statue,
-- garden, kennel and harbour, each in five levels. Vehicles stand on the water, or on a road.
return {
    madagascar = {
        wall = "#F7E3B5", roof = "#E8B04A", trim = "#B5632B", roofStyle = "thatch", towerStyle = "thatch",
        grass = "#7CC850", ground = "#F0C57A", machine = "#E8483F",
        plants = {"🌺", "🌿"}, trees = {"🌴", "🌳"}, statue = "🗿", animal = "🐒", vehicles = {"🛶", "⛵", "🚤", "🛥️", "🛳️"},
    },
    egypt = {
        wall = "#F2CF93", roof = "#3C9BD8", trim = "#C9543B", roofStyle = "flat", towerStyle = "dome",
        grass = "#E3C867", ground = "#F7D68F", machine = "#2F86D6",
        plants = {"🌵", "🌼"}, trees = {"🌴", "🌵"}, statue = "🐈", animal = "🐪", vehicles = {"🛵", "🛻", "🚙", "🚌", "🚁"}, road = true,
    },
    norway = {
        wall = "#D9584A", roof = "#5D6F8E", trim = "#FFF3DF", roofStyle = "gable", towerStyle = "cone",
        grass = "#8CC56B", ground = "#B9BFCB", machine = "#3B6FB5",
        plants = {"🍄", "🌼"}, trees = {"🌲", "🌲"}, statue = "🫎", animal = "🦌", vehicles = {"🛶", "⛵", "🚤", "⛴️", "🛳️"},
    },
    japan = {
        wall = "#FFEBD6", roof = "#3FA58E", trim = "#D4473B", roofStyle = "pagoda", towerStyle = "pagoda",
        grass = "#A6D46A", ground = "#F2DDB8", machine = "#D9415E",
        plants = {"🌸", "🎋"}, trees = {"🌸", "🌳"}, statue = "🐉", animal = "🦊", vehicles = {"🚲", "🛵", "🚃", "🚄", "🚅"}, road = true,
    },
    mexico = {
        wall = "#FFB65C", roof = "#E2477C", trim = "#1F9E9A", roofStyle = "flat", towerStyle = "gable",
        grass = "#B5C95A", ground = "#F0B56B", machine = "#1FA08E",
        plants = {"🌵", "🌻"}, trees = {"🌵", "🌴"}, statue = "🦅", animal = "🐕", vehicles = {"🛹", "🛵", "🚗", "🚐", "🚌"}, road = true,
    },
    scotland = {
        wall = "#C5CBD6", roof = "#7B5CA8", trim = "#3E7D5A", roofStyle = "gable", towerStyle = "cone",
        grass = "#6FBF55", ground = "#C9B793", machine = "#6A4FB0",
        plants = {"🌷", "🪻"}, trees = {"🌳", "🌲"}, statue = "🦄", animal = "🐑", vehicles = {"🚲", "🚜", "🚗", "🚂", "🎈"}, road = true,
    },
    greece = {
        wall = "#FFFFFF", roof = "#2E8BE6", trim = "#2E6FC0", roofStyle = "dome", towerStyle = "dome",
        grass = "#B8D06E", ground = "#F5E6C8", machine = "#2E8BE6",
        plants = {"🌿", "🌺"}, trees = {"🌳", "🌴"}, statue = "🏺", animal = "🐐", vehicles = {"🛶", "⛵", "🚤", "🛥️", "🛳️"},
    },
    india = {
        wall = "#FFE0EA", roof = "#F28A2E", trim = "#8E3FA8", roofStyle = "dome", towerStyle = "dome",
        grass = "#8ECB5A", ground = "#F4C88A", machine = "#E97B23",
        plants = {"🪷", "🌼"}, trees = {"🌴", "🌳"}, statue = "🐘", animal = "🐅", vehicles = {"🚲", "🛺", "🚙", "🚌", "🚂"}, road = true,
    },
    alaska = {
        wall = "#B8D8F0", roof = "#F4FBFF", trim = "#5B7FB8", roofStyle = "snow", towerStyle = "cone",
        grass = "#EAF6FF", ground = "#C7DDF2", machine = "#3FA4DE",
        plants = {"❄️", "🍄"}, trees = {"🌲", "🎄"}, statue = "🐻‍❄️", animal = "🐧", vehicles = {"🛷", "🛶", "🚤", "⛴️", "🚁"},
    },
    venice = {
        wall = "#FFD9A8", roof = "#D9663C", trim = "#7A4FA8", roofStyle = "gable", towerStyle = "dome",
        grass = "#93CB66", ground = "#E9CFA2", machine = "#8B3FB0",
        plants = {"🌹", "🌷"}, trees = {"🌳", "🌲"}, statue = "🦁", animal = "🕊️", vehicles = {"🛶", "⛵", "🚤", "🛥️", "🚢"},
    },
}
