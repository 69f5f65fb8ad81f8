local looks = require "pictures.voyage_looks"

eventItemLook("voyage_gem", looks.voyage_gem)
