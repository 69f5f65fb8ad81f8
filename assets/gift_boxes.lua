-- The animated gift boxes: a bundle for each, with one template in its own pictures.
for i, pair in ipairs(require "gift_boxes.colours") do
    local name = "gift_box" .. i
    write(("package/ShareAnimation/%s.ab"):format(name), {
        {name = name .. ".xml", text = fill("gift_boxes/gift_box.xml", {name = name})},
        atlas(name .. "_atlas", function()
            for _, part in ipairs{"body", "lid"} do
                sprite(name .. "_" .. part, 260, 260, "giftpart",
                       {part = part, colour = pair[1], band = pair[2], pattern = (i - 1) % 4, jewel = i > 7}, {density = 1.5})
            end
        end)})
end
