require "pictures.event_look"

sprite("pass_stage", 600, 660, "event/poster", {colour = "#5A2CB8"}, {density = 1})
sprite("tournament_stage", 580, 600, "event/poster", {colour = "#8E0A1E"}, {density = 1})
sprite("tournament_thanks", 500, 260, "event/collage", {lifted = true, things = {
    {"tournament/laurel", 250, 140, 470, 210}, {"gift", 140, 186, 110, 110, {colour = blue, band = gold}, -12},
    {"gift", 360, 186, 110, 110, {colour = green, band = gold}, 12},
    {"tournament/trophy", 250, 128, 230, 230, {colour = "#E0904E"}}}}, {density = 1.2})
