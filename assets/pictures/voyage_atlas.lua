-- The sprites of a voyage, in one of the looks of voyage_looks.lua.
return function(look)
    eventLook(look)
    sprite("voyage_deck", 840, 1400, "journey/deck", {stripe = look.accent}, {density = 1.2})
    sprite("voyage_table", 640, 500, "journey/table", {cloth = look.cloth})
    sprite("voyage_money", 64, 64, look.money, {}, {drawn = 100})

    for name, colours in pairs{[""] = {}, _golden = {gold, red}} do
        sprite("voyage_dice_cup" .. name, 150, 176, "journey/cup", {part = "cup", colour = colours[1], band = colours[2]})
        sprite("voyage_dice_cup" .. name .. "_back", 150, 176, "journey/cup", {part = "ghost", colour = colours[1]})
    end
    for _, part in ipairs{"hole", "collar", "tray"} do sprite("voyage_" .. part, 190, 96, "journey/cup", {part = part}) end
    sprite("voyage_clown", 200, 200, "journey/clown")
    sprite("voyage_clown_icon", 80, 80, "journey/clown", {}, {drawn = 200, density = 2.4})
    sprite("voyage_spring", 60, 90, "journey/clown", {spring = true})

    for number, sailor in ipairs{
        {shirt = red, skin = "#F6C39A", hat = "#2B3C7E", beard = "#D9622B", tricorn = true},
        {shirt = blue, skin = "#A86B42", hat = red},
        {shirt = green, skin = "#FFD9B8", hat = purple},
        {shirt = "#2B3C7E", skin = "#E0A372", hat = yellow, beard = "#4A3440"},
    } do
        for _, mood in ipairs{"calm", "glad", "sad"} do
            sailor.mood = mood
            sprite(("voyage_sailor%d_%s"):format(number, mood), 160, 210, "journey/sailor", sailor, {density = 1.4})
        end
    end

    sprite("voyage_chart", 540, 150, "journey/chart", {part = "scroll"}, {density = 1.5})
    sprite("voyage_point", 42, 42, "journey/chart", {part = "point", colour = "#FFF1CF"})
    sprite("voyage_point_safe", 42, 42, "journey/chart", {part = "point", colour = gold})
    sprite("voyage_course", 44, 8, "journey/chart", {part = "course"})
    sprite("voyage_ship", 200, 200, "journey/ship", {colour = look.accent})
    sprite("voyage_treasure", 260, 260, "bigchest", {open = true}, {drawn = 200, density = 1.5})
    sprite("voyage_stage", 536, 290, "journey/stage", {})
    sprite("voyage_view", 536, 330, "seawindow", {beach = true, horizon = .58})
    sprite("voyage_sea", 536, 330, "seawindow", {horizon = .58})
    sprite("voyage_rule_cups", 230, 170, "seawindow", {horizon = .45})
    sprite("voyage_rule_clown", 230, 170, "journey/stage")
    sprite("voyage_rule_treasure", 230, 170, "seawindow", {beach = true, horizon = .55})
    sprite("voyage_crate", 120, 100, "journey/chart", {part = "crate"}, {border = 36})
    sprite("voyage_hoard", 180, 130, "hoard")
    sprite("voyage_box_icon", 80, 80, "chest", {colour = "#16B8A6"}, {drawn = 100})
    sprite("voyage_activity_item_icon", 80, 80, "items/ticket", {}, {drawn = 100})
end
