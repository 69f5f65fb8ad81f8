local looks = require "pictures.voyage_looks"
local sprites = require "pictures.voyage_atlas"

sprites(looks.voyage)
