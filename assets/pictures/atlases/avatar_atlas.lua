-- The faces that players choose from, and those of the friends who never did.
local faces = {"🙂", "🐵", "🦜", "🐯", "🐼", "🦊", "🐸", "🦁", "🐙", "🐶", "🐱", "🐰", "🐻", "🐨", "🦄", "🐧", "🤠", "🧜‍♀️", "👸", "🤴", "🧙", "🤖", "👽", "🐲"}
local grounds = {blue, green, yellow, purple, pink, "#1FC7A8", red, sky}
for i, face in ipairs(faces) do
    sprite("avatar_" .. i - 1, 96, 96, "avatar", {symbol = face, colour = grounds[i % #grounds + 1]})
end
-- The plain frame, and those of the three badges that islands earn.
for name, colour in pairs{frame = gold, frame_1 = green, frame_2 = blue, frame_3 = purple} do
    sprite("avatar_" .. name, 112, 112, "rim", {colour = colour})
end
