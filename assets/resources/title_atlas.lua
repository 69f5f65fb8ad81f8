-- The first picture of the game.
sprite("title_name", 580, 190, "logo", {text = gameName}, {density = 1.8})
sprite("title_island", 560, 470, "titleisland", {theme = (require "islands.looks").madagascar}, {density = 1.6})
