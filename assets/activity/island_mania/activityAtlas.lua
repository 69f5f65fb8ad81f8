local looks = require "pictures.boost_looks"
eventLook(looks.island_mania)
