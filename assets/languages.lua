-- Tables that hold figures beside their texts are written once, in English. The other languages are made of them with
-- translations.json, where a text that is missing stops the build.
local translations = json "translations.json"
local languages = {codes = {}}

for _, file in ipairs(list("tables")) do languages.codes[#languages.codes + 1] = file:match("^locale_(.+)%.json$") end

-- The text in a language, quoted for JSON.
function languages.quoted(english, code)
    local text = code == "en" and english or (translations[english] or {})[code]
    return ("%q"):format(assert(text, ('translations.json lacks "%s" in %s'):format(english, code)))
end

local textColumns = {cardpacks = "name", cards = "name", guide_dialog = "content", island_extra = "displayName",
                     island_extra2 = "displayName"}

-- The tables, and after each of those above its copies in the other languages.
function languages.complete(tables)
    local all = {}
    for _, part in ipairs(tables) do
        if part.name:find "^locale_" then
            part = {name = part.name, text = read(part.file):gsub("{game}", gameName)}
        end
        table.insert(all, part)
        local base = part.name:match("^(.+)_en%.json$")
        for _, code in ipairs(textColumns[base] and languages.codes or {}) do
            local text = read(part.file):gsub(('("%s": *)"(.-)"'):format(textColumns[base]), function(column, english)
                return column .. languages.quoted(english, code)
            end)
            if code ~= "en" then table.insert(all, {name = ("%s_%s.json"):format(base, code), text = text}) end
        end
    end
    return all
end

return languages
