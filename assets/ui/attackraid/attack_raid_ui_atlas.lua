sprite("result_sign", 600, 400, "signboard", {posts = 70, field = 150}, {density = 1.5})
sprite("raid_board", 600, 170, "signboard", {field = 66}, {density = 1.5})
sprite("raid_treasure", 76, 76, "chest", {open = true})

local plan, look = require "islands.plan", (require "islands.looks").madagascar
sprite("attack_broadside", 530, 580, "island/broadside", {theme = look, plan = plan, coast = plan.coast("madagascar", look)})
