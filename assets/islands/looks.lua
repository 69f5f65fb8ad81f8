-- The looks of the islands, by their resource names. Their buildings are drawn from these by the shapes house, statue,
-- garden, kennel and harbour, each in five levels. Vehicles stand on the water, or on a road.
return {
    madagascar = {
        landmark = "baobabs", cliff = "#C98A52", rock = "#A9A29C",
        wall = "#F7E3B5", roof = "#E8B04A", trim = "#B5632B", roofStyle = "thatch", towerStyle = "thatch",
        grass = "#7CC850", ground = "#F0C57A", machine = "#E8483F",
        plants = {"🌺", "🌿"}, trees = {"🌴", "🌳"}, statue = "🗿", animal = "🐒", vehicles = {"🛶", "⛵", "🚤", "🛥️", "🛳️"},
    },
    egypt = {
        landmark = "pyramids", cliff = "#D9A056", rock = "#D2A878",
        wall = "#F2CF93", roof = "#3C9BD8", trim = "#C9543B", roofStyle = "flat", towerStyle = "dome",
        grass = "#BCD05E", ground = "#F7D68F", machine = "#2F86D6",
        plants = {"🌵", "🌼"}, trees = {"🌴", "🌵"}, statue = "🐈", animal = "🐪", vehicles = {"🛵", "🛻", "🚙", "🚌", "🚁"}, road = true,
    },
    norway = {
        landmark = "fjord", cliff = "#8A93A8", rock = "#98A2B6",
        wall = "#D9584A", roof = "#5D6F8E", trim = "#FFF3DF", roofStyle = "gable", towerStyle = "cone",
        grass = "#8CC56B", ground = "#B9BFCB", machine = "#3B6FB5",
        plants = {"🍄", "🌼"}, trees = {"🌲", "🌲"}, statue = "🫎", animal = "🦌", vehicles = {"🛶", "⛵", "🚤", "⛴️", "🛳️"},
    },
    japan = {
        landmark = "volcano", cliff = "#A58E7C", rock = "#9C9CAC",
        wall = "#FFEBD6", roof = "#3FA58E", trim = "#D4473B", roofStyle = "pagoda", towerStyle = "pagoda",
        grass = "#A6D46A", ground = "#F2DDB8", machine = "#D9415E",
        plants = {"🌸", "🎋"}, trees = {"🌸", "🌳"}, statue = "🐉", animal = "🦊", vehicles = {"🚲", "🛵", "🚃", "🚄", "🚅"}, road = true,
    },
    mexico = {
        landmark = "steps", cliff = "#CF7A4A", rock = "#C49A7A",
        wall = "#FFB65C", roof = "#E2477C", trim = "#1F9E9A", roofStyle = "flat", towerStyle = "gable",
        grass = "#B5C95A", ground = "#F0B56B", machine = "#1FA08E",
        plants = {"🌵", "🌻"}, trees = {"🌵", "🌴"}, statue = "🦅", animal = "🐕", vehicles = {"🛹", "🛵", "🚗", "🚐", "🚌"}, road = true,
    },
    scotland = {
        landmark = "ruin", cliff = "#8E8C94", rock = "#9A9CA8",
        wall = "#C5CBD6", roof = "#7B5CA8", trim = "#3E7D5A", roofStyle = "gable", towerStyle = "cone",
        grass = "#6FBF55", ground = "#C9B793", machine = "#6A4FB0",
        plants = {"🌷", "🪻"}, trees = {"🌳", "🌲"}, statue = "🦄", animal = "🐑", vehicles = {"🚲", "🚜", "🚗", "🚂", "🎈"}, road = true,
    },
    greece = {
        landmark = "temple", cliff = "#DCCDB0", rock = "#C8C4BC",
        wall = "#FFFFFF", roof = "#2E8BE6", trim = "#2E6FC0", roofStyle = "dome", towerStyle = "dome",
        grass = "#B8D06E", ground = "#F5E6C8", machine = "#2E8BE6",
        plants = {"🌿", "🌺"}, trees = {"🌳", "🌴"}, statue = "🏺", animal = "🐐", vehicles = {"🛶", "⛵", "🚤", "🛥️", "🛳️"},
    },
    india = {
        landmark = "palace", cliff = "#C9764E", rock = "#BC9A88",
        wall = "#FFE0EA", roof = "#F28A2E", trim = "#8E3FA8", roofStyle = "dome", towerStyle = "dome",
        grass = "#8ECB5A", ground = "#F4C88A", machine = "#E97B23",
        plants = {"🪷", "🌼"}, trees = {"🌴", "🌳"}, statue = "🐘", animal = "🐅", vehicles = {"🚲", "🛺", "🚙", "🚌", "🚂"}, road = true,
    },
    alaska = {
        landmark = "glacier", cliff = "#8FC0EA", rock = "#B4D6F2",
        wall = "#B8D8F0", roof = "#F4FBFF", trim = "#5B7FB8", roofStyle = "snow", towerStyle = "cone",
        grass = "#EAF6FF", ground = "#C7DDF2", machine = "#3FA4DE",
        plants = {"❄️", "🍄"}, trees = {"🌲", "🎄"}, statue = "🐻‍❄️", animal = "🐧", vehicles = {"🛷", "🛶", "🚤", "⛴️", "🚁"},
    },
    venice = {
        landmark = "campanile", cliff = "#C08A68", rock = "#B0A8A4",
        wall = "#FFD9A8", roof = "#D9663C", trim = "#7A4FA8", roofStyle = "gable", towerStyle = "dome",
        grass = "#93CB66", ground = "#E9CFA2", machine = "#8B3FB0",
        plants = {"🌹", "🌷"}, trees = {"🌳", "🌲"}, statue = "🦁", animal = "🕊️", vehicles = {"🛶", "⛵", "🚤", "🛥️", "🚢"},
    },
}
