require "pictures.event_look"

eventLook{colour = purple, accent = pink, icon = {{"pile", 50, 46, 100, 94, {thing = "gem", size = 3}}}}
sprite("gem_shop_balance", 96, 56, "counter", {}, {border = 27})
