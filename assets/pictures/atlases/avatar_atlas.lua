-- The faces that players choose from, and those of the friends who never did.
local faces = {"🙂", "🐵", "🦜", "🐯", "🐼", "🦊", "🐸", "🦁", "🐙", "🐶", "🐱", "🐰", "🐻", "🐨", "🦄", "🐧", "🤠", "🧜‍♀️", "👸", "🤴", "🧙", "🤖", "👽", "🐲"}
local grounds = {blue, green, yellow, purple, pink, "#1FC7A8", red, sky}
for i, face in ipairs(faces) do
    sprite("avatar_" .. i - 1, 96, 96, "avatar", {symbol = face, colour = grounds[i % #grounds + 1]})
end
for name, colour in pairs{frame = gold, frame_blue = blue, frame_green = green, frame_purple = purple, frame_red = red} do
    sprite("avatar_" .. name, 112, 112, "rim", {colour = colour})
end
