sprite("message_bomb", 64, 64, "bomb", {}, {drawn = 100})
sprite("message_shovel", 64, 64, "shovel", {level = 2}, {drawn = 100})
sprite("message_turtle", 68, 64, "symbol", {symbol = "🐢"})
sprite("message_paper", 136, 128, "symbol", {symbol = "📰"})

require "pictures.event_look"
local islands = require "islands.looks"
sprite("message_sea", 528, 694, "seawindow", {horizon = .52}, {density = 1})
sprite("message_view", 212, 104, "seawindow", {horizon = .62, radius = 16}, {drawn = 424})
sprite("message_home", 420, 330, "event/collage", {things = {{"event/homestead", 210, 196, 400, 267, {theme = islands.madagascar}}}})
