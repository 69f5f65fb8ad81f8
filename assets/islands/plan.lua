-- The plan that all islands share, from the island's middle with y up: the feet of the buildings from back to front, the
-- spots that a raid digs, and how far the coast may wander.
local plan = {
    plots = {
        {kind = "house", type = 0, x = -148, y = 92}, {kind = "statue", type = 1, x = 152, y = 98},
        {kind = "pet", type = 3, x = 152, y = -150}, {kind = "nature", type = 2, x = -152, y = -168},
        {kind = "vehicle", type = 4, x = 0, y = -388},
    },
    holes = {{-62, 30}, {72, 28}, {-4, -82}, {8, -200}},
}

-- Numbers from 0 to 1 that are the same for a name at every build.
function plan.dice(name)
    local state = tonumber(md5(name):sub(1, 7), 16)
    return function()
        state = (state * 1103515245 + 12345) % 2147483648
        return state // 65536 / 32768
    end
end

-- Clockwise from the north: a point of the widest coast, and how far the sea may bite into it there.
local east = {{0, 350, 24}, {112, 352, 44}, {222, 318, 80}, {296, 214, 46}, {312, 100, 14}, {312, 6, 78}, {300, -58, 60},
              {314, -140, 10}, {296, -236, 36}, {250, -322, 64}}
local west = {{-250, -328, 64}, {-300, -250, 34}, {-314, -156, 10}, {-302, -70, 60}, {-312, -4, 78}, {-312, 96, 14},
              {-296, 212, 46}, {-222, 318, 80}, {-112, 352, 44}}
local harbour = {{216, -404, 36}, {150, -416, 30}, {104, -336, 10}, {0, -296, 10}, {-104, -338, 10}, {-146, -410, 30}, {-208, -402, 36}}
local cape = {{168, -362, 40}, {142, -440, 14}, {0, -470, 14}, {-144, -438, 14}, {-172, -366, 40}}

function plan.coast(name, look)
    local dice, points = plan.dice(name), {}
    for _, side in ipairs{east, look.road and cape or harbour, west} do
        for _, p in ipairs(side) do
            local keep = 1 - p[3] * dice() / math.sqrt(p[1] ^ 2 + p[2] ^ 2)
            table.insert(points, {p[1] * keep, p[2] * keep})
        end
    end
    return points
end

-- A closed, smooth SVG path through the points, so much larger and so far down.
function plan.outline(points, grow, down)
    local function at(i)
        local p = points[(i - 1) % #points + 1]
        local scale = 1 + grow / math.sqrt(p[1] ^ 2 + p[2] ^ 2)
        return p[1] * scale, -p[2] * scale + down
    end
    local path = ("M%.1f %.1f"):format(at(1))
    for i = 1, #points do
        local ax, ay = at(i - 1)
        local bx, by = at(i)
        local cx, cy = at(i + 1)
        local dx, dy = at(i + 2)
        path = path .. ("C%.1f %.1f %.1f %.1f %.1f %.1f"):format(bx + (cx - ax) / 5.5, by + (cy - ay) / 5.5,
                                                                  cx - (dx - bx) / 5.5, cy - (dy - by) / 5.5, cx, cy)
    end
    return path .. "z"
end

return plan
