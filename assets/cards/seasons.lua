-- A season's bundle: the screens of cards/season/ in its own look, and its rows of card_seasons.json in every language.
require "pictures.event_look"
local languages, packSet = require "languages", require "cards.sets"

local looks = {
    season_voyage = {colour = "#1E88E0", accent = "#FF7A3C", emblem = "🌍", things = {"⛵", "🎈", "🧭", "🐪"}},
    season_harvest = {colour = "#D9731A", accent = "#5FA82A", emblem = "🎃", things = {"🚜", "🍁", "🌽", "🦊"}},
}

local function names(name)
    local keys = {}
    for i, code in ipairs(languages.codes) do keys[i] = ('"name_%s": %s'):format(code, languages.quoted(name, code)) end
    return table.concat(keys, ", ")
end

local function rows(name, all, row)
    local lines = {}
    for i, one in ipairs(all) do lines[i] = ('{"id": %d, %s, %s}'):format(one.id, names(one.name), row(one)) end
    return {name = name, text = "[\n" .. table.concat(lines, ",\n") .. "\n]\n"}
end

local function cardRow(card)
    return ('"unlockIslandId": %d, "starLevel": %d, "grade": %d'):format(card.unlockIslandId, card.starLevel, card.grade)
end

local function setRow(set)
    local prizes = {}
    for i, prize in ipairs(set.rewards) do
        prizes[i] = ('{"itemType": %d, "itemCount": %d, "itemId": %d}'):format(prize.itemType, prize.itemCount, prize.itemId)
    end
    return ('"color": %q, "cards": [%s], "rewards": [%s]'):format(set.color, table.concat(set.cards, ", "), table.concat(prizes, ", "))
end

local function sprites(look)
    local function card(i, x, y, turn, colour) return {"card", x, y, 124, 164, {colour = colour, symbol = look.things[i]}, turn} end
    eventLook{colour = look.colour, accent = look.accent,
              icon = {{"event/medallion", 50, 50, 92, 92, {colour = look.colour}}, {"cardfan", 50, 48, 66, 56}, emojiAt(look.emblem, 50, 60, 44)},
              art = {card(1, 92, 270, -24, purple), card(4, 468, 270, 24, green), card(2, 170, 190, -13, red), card(3, 390, 190, 13, gold),
                     emojiAt(look.emblem, 280, 250, 260), scattered("sparkle", {{280, 70, 64}, {60, 130, 44}, {506, 124, 50}})}}
    sprite("season_banner", 552, 280, "cards/banner", look, {density = 1.5})
    sprite("season_stage", 500, 216, "cards/stage", {colour = look.colour})
    sprite("season_book", 160, 160, "cards/book", look, {border = 70})
end

for _, season in ipairs(json "tables/card_seasons.json") do
    local parts = {atlas("activityAtlas", function() sprites(looks[season.season]) end),
                   rows("cards.json", season.cards, cardRow), rows("card_sets.json", season.sets, setRow)}
    for _, name in ipairs(list("cards/season")) do
        table.insert(parts, {name = name, text = fill("cards/season/" .. name, {season = season.season})})
    end
    write("content/Activity/" .. season.season .. ".ab", parts)

    local grades, symbolOf = {}, {}
    for _, card in ipairs(season.cards) do grades[card.id], symbolOf[card.id] = card.grade, card.symbol end
    for _, set in ipairs(season.sets) do
        local symbols = {}
        for i, id in ipairs(set.cards) do symbols[i] = symbolOf[id] end
        packSet(set, symbols, grades)
    end
end
