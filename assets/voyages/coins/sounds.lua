return require("sounds.journeys").voyage
