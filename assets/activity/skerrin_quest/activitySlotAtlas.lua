-- The seven symbols, standing and rushing past.
for id = 2100, 2106 do
    sprite("quest_symbol_" .. id, 116, 116, "quest/symbol", {colour = id})
    sprite("quest_symbol_" .. id .. "_blur", 116, 150, "blurred", {shape = "quest/symbol", colour = id}, {density = 1})
end
