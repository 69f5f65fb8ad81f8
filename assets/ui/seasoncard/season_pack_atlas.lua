for i, colour in ipairs{"#B9763C", "#F2B01E", purple, pink, "#1FC7A8"} do sprite("CardPack" .. i, 80, 80, "pack", {colour = colour}, {drawn = 100, density = 3}) end
