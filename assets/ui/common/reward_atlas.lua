-- Around rewards: their cells, the board on which they are presented, and the light of their boxes.
sprite("reward_info", 40, 40, "infobadge")
sprite("reward_loading_ring", 72, 72, function()
    return ('<circle cx="36" cy="36" r="29" fill="none" stroke="%s" stroke-width="8"/>'):format(fade(light(green, .4), green))
end)
sprite("reward_loading_back", 76, 76, "plate", {radius = 38, colour = night, opacity = 0.88})
sprite("reward_tip_frame", 80, 80, "bubble", {radius = 17}, {border = 32})  -- room for the arrow near its corners
sprite("reward_board", 160, 160, "panel", {frame = gold, paper = "#5A3FC0", inset = "#3D2A96"}, {border = 60})
sprite("reward_hoard", 190, 132, "hoard")
sprite("reward_bunting", 520, 84, "bunting")
sprite("payout_attack", 78, 78, "bomb", {}, {drawn = 128})
sprite("payout_raid", 78, 78, "chest", {colour = wood}, {drawn = 128})
sprite("payout_scroll", 96, 96, "collect/scroll", {}, {border = 30})
sprite("payout_reels", 128, 72, "collect/reels", {}, {density = 1.5})
