return require("sounds.journeys").quest
