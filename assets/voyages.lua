-- Both voyages are made from one set of views: what lies in voyages/gems takes the place of the coin voyage's.
local coins, gems, replaced = files("voyages/coins"), files("voyages/gems"), {}
for _, part in ipairs(gems) do replaced[part.name] = true end
for _, part in ipairs(coins) do
    if not replaced[part.name] then table.insert(gems, part) end
end

write("content/Activity/voyage.ab", coins)
write("content/Activity/voyage_gem.ab", gems)
