local looks = require "pictures.voyage_looks"

eventItemLook("voyage", looks.voyage)
