return require("sounds.journeys").road
