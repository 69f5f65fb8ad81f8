-- The pictures that stand in for Facebook's: of the test account (1000), and of the computer players who are there.
for id = 1000, 1060 do
    if id == 1000 or id > 1040 then
        write(("content/Facebook/%d/picture"):format(id),
              {{name = "", w = 100, h = 100, density = 2, svg = picture(100, 100, "social/portrait", {n = id})}})
    end
end
