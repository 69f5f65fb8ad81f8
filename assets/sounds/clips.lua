-- Every sound of the game, short and in the key of its music (C major, mostly without F and B), so that whatever plays
-- together fits.
local clips, loops = {}, {}

-- Those that are heard all the time are quieter.
local quiet = {button = .5, popup = .55, coin_fly = .5, card_fly = .6, click_spin = .7, coin_update = .5, symbol_fly = .6,
               act_reward_close = .6, change_bet = .6, wheel_roll = .6, equip_down = .6, equip_up = .6}

-- Screens
clips.button = "marimba G5 0 .08, wood 1500 0 .03 .5"
clips.popup = run("marimba", "C5 G5", .06) .. ", breath 500>1800 0 .16 .25"
clips.awesome = run("brass", "G4 C5 E5", .1, 0, .12) .. ", " .. chord("brass", "G5 E5 C5", .32, .5, .6) .. ", " .. run("bell", "C7 E7 G7", .07, .36, .3, .3)
clips.big_win = run("brass", "C5 C5 C5 E5", .11, 0, .1) .. ", " .. chord("brass", "G5 E5 C5", .48, .8, .55) .. ", " ..
    run("bell", "C6 E6 G6 C7 E7 G7 E7 C7", .09, .5, .4, .35) .. ", crash 5000 .48 .8 .3"
clips.coin_update = run("bell", "E6 B6", .05, 0, .15, .7)
clips.exp_increase = run("flute", "E5 G5 C6", .07, 0, .1) .. ", bell C7 .22 .3 .3"
clips.change_scene = "breath 300>2600 0 .5 1, breath 2600>500 .4 .45 .6"

-- Slot
clips.click_spin = "drop 180>90 0 .12 1, wood 900 .01 .04 .6, marimba C5 .03 .2 .5"
clips.spin_anim = "breath 400>3000 0 .4 .8, " .. run("marimba", "C5 E5 G5 C6", .05, .05, .1, .5)
for reel = 0, 2 do  -- a rattle that climbs from reel to reel
    local ticks = {}
    for i = 0, 7 do table.insert(ticks, ("wood %d %g .03 %g"):format(620 + reel * 130 + i % 2 * 60, i * .05, i % 4 == 0 and 1 or .6)) end
    loops["slot_spin_" .. reel] = {table.concat(ticks, ", ") .. (", breath %d 0 .4 .25"):format(700 + reel * 250), .4, .45, .05}
    clips["slot_stop_" .. reel] = ("drop %d>%d 0 .1 1, wood %d 0 .04 .8, marimba %s .01 .2 .6"):format(
        240 + reel * 40, 110 + reel * 20, 700 + reel * 120, ({"C5", "E5", "G5"})[reel + 1])
end
loops.slot_spin = {run("wood", "600 680 600 680 600 680 600 680", .05, 0, .03), .4, .45, .05}
clips.slot_stop = "drop 250>110 0 .1 1, wood 720 0 .04 .8"
clips.multi_bet = run("pluck", "C5 E5 G5 C6", .045, 0, .2)
clips.change_bet = "pluck E5 0 .15, pluck A5 .05 .2, click 3000 0 .02 .4"
clips.symbol_fly = "flute G5>C6 0 .18 .5, breath 900>3200 0 .28 .7"
clips.symbol_wheel = run("marimba", "C6 A5 G5 E5 G5 C6", .06, 0, .12) .. ", bell G6 .36 .3 .4"
clips.symbol_skerrin = "brass C4 0 .14, brass G4 .14 .14, brass D#5 .28 .4 .8, drop 120>60 .28 .3 .8"
clips.collect_spin = run("bell", "G5 C6 E6 G6", .05, 0, .2, .6) .. ", breath 1500>4000 0 .25 .3"

-- Coins and shields
clips.get_small_coin = run("bell", "E6 A6", .06, 0, .25)
clips.get_medium_coin = run("bell", "C6 E6 A6 E6 C7", .055, 0, .25)
clips.get_big_coin = run("bell", "C6 E6 G6 C7 G6 E7 C7 G7 E7 C8", .05, 0, .25, .7) .. ", " .. chord("marimba", "C4 G4 E5", 0, .4, .5)
clips.coin_fly = "bell A6 0 .12 .6, breath 1200>3000 0 .18 .5"
clips.shield_obtain = "bell C5 0 .5 .8, bell G5 .03 .5 .5, pad C4 0 .35 .6, bell E6 .12 .4 .3"
clips.shield_break = "hit 900>300 0 .3 1, crash 3500 .02 .35 .7, bell 710 0 .2 .5, bell 1130 .05 .2 .4"
clips.shield_appear = "pad G4>C5 0 .3 .7, bell C6 .18 .4 .5"
clips.shield_fly = "breath 700>2200 0 .26 .8, flute C5>G5 0 .2 .4"

-- Attack and raid
clips.raid_dig = "shaker 900 0 .1 1, shaker 1300 .09 .12 .8, drop 170>90 .02 .1 .7"
clips.attack_bomb = "drop 130>38 0 .6 1, hit 700>120 0 .5 1, crash 1600 .02 .7 .5"
clips.attack_fly = "flute 1500>500 0 .55 .5, breath 2600>700 0 .55 .6"
clips.attack_hit = "drop 160>50 0 .3 1, hit 1100>300 0 .25 1, wood 420 .05 .05 .8, wood 330 .12 .05 .7"
clips.attack_defense = "bell 523 0 .5 1, bell 787 0 .5 .7, hit 2500 0 .08 .5, pad C5 .05 .3 .4"
clips.go_attack = "brass G4 0 .12, brass G4 .14 .1, brass C5 .26 .4, drop 110>60 0 .2 .9, drop 110>60 .26 .3 1"
clips.go_raid = run("pluck", "A4 C5 E5 A5", .08, 0, .3) .. ", shaker 2500 .08 .05 .4, shaker 2500 .24 .05 .4, flute E6 .32 .25 .4"
clips.action_result_appear = chord("brass", "C5 E5 G5", 0, .3, .5) .. ", " .. chord("bell", "C6 G6", .16, .6, .4)
clips.raid_no_coins = "brass E4>D#4 0 .22 .8, brass D4>A3 .24 .5 .8"
clips.load_cannon = "wood 300 0 .06 1, shaker 700 .1 .14 .8, drop 140>70 .3 .16 1, click 1800 .3 .02 .6"

-- Building and islands
clips.build_cost = run("bell", "C7 A6 G6 E6", .045, 0, .12, .7)
loops.build_ing = {"wood 520 0 .05 1, wood 500 .25 .05 .8, wood 540 .5 .05 1, shaker 1500>2600 .62 .12 .7, shaker 2600>1500 .76 .12 .6, wood 510 1 .05 1, " ..
    "wood 530 1.25 .05 .8, shaker 1500>2600 1.4 .12 .7, shaker 2600>1500 1.54 .12 .6", 1.75, .6, .12}
clips.build_star = run("bell", "G5 C6 E6 G6", .08, 0, .4, .7) .. ", pad C5 .1 .5 .4"
clips.island_finish_fireworks = "flute 500>1900 0 .5 .35, crash 2500 .5 .5 1, hit 900>300 .5 .2 .7, flute 600>2200 .45 .45 .3, crash 3500 .92 .6 .9, " ..
    run("bell", "C7 E7 G7 C8 G7 E7", .07, .95, .4, .3) .. ", crash 4500 1.35 .6 .6"
clips.flag_plant = "drop 200>80 0 .14 1, wood 480 0 .05 .6, breath 1200>2400 .1 .3 .5, marimba C5 .14 .2, marimba G5 .22 .3"

-- Rewards and boxes
clips.open_box = "wood 380 0 .07 1, breath 500>2400 .05 .3 .6, " .. run("bell", "C6 G6 E7", .07, .2, .35, .5)
clips.act_reward = run("marimba", "G4 C5 E5", .07, 0, .15) .. ", " .. chord("bell", "C6 E6 G6", .23, .6, .35)
clips.act_reward_close = run("marimba", "G5 E5 C5", .06, 0, .15, .8) .. ", breath 2000>600 0 .2 .25"
clips.open_giftbox = "shaker 3000 0 .08 .7, shaker 3600 .1 .08 .7, drop 200>420 .2 .1 .8, " .. run("bell", "G6 C7 E7", .05, .28, .3, .5)
clips.giftbox_reward = run("pluck", "C5 E5 G5 A5 C6", .065, 0, .25) .. ", bell E7 .34 .4 .35"
clips.collect_reward = run("bell", "C6 E6", .07, 0, .2) .. ", " .. chord("pluck", "G5 C6 E6", .15, .4, .4)
clips.dailybonus_star = run("bell", "A6 E7", .07, 0, .4, .7) .. ", breath 3000>6000 0 .3 .3"
clips.grand_reward = chord("brass", "C5 E5 G5", 0, .2, .5) .. ", " .. chord("brass", "D5 G5 B5", .24, .2, .5) .. ", " .. chord("brass", "E5 G5 C6", .48, .9, .5) ..
    ", " .. run("bell", "G6 C7 E7 G7 C8", .08, .5, .4, .3) .. ", drop 100>50 .48 .4 .8"

-- Cards
clips.card_chest_appear = "drop 90>150 0 .2 .8, pad C4 0 .5 .5, " .. run("marimba", "E5 G5 C6", .09, .1, .2, .7)
clips.card_fly = "breath 1500>4200 0 .2 1"
clips.cardpack_reward = run("pluck", "G5 A5 C6 E6", .06, 0, .25) .. ", bell G6 .28 .4 .5"
clips.card_chest_open = "wood 260 0 .08 1, wood 340 .08 .06 .7, breath 400>3000 .1 .4 .7, " .. chord("bell", "C6 E6 A6", .36, .6, .35)
clips.cardpack_open = "shaker 2200>4600 0 .22 1, click 3500 .2 .03 .6, bell C7 .22 .3 .5"
clips.cards_boom_appear = "drop 140>60 0 .25 .9, crash 3000 0 .3 .4, " .. run("bell", "C6 D6 E6 G6", .05, .1, .3, .5)
clips.cards_boom_fly = run("marimba", "C6 D6 E6 G6 A6", .035, 0, .08, .6) .. ", breath 1800>4000 0 .25 .6"

-- Equipment
clips.equip_change = "click 2400 0 .03 .8, bell 660 .02 .2 .5, click 2000 .12 .03 .6"
clips.equip_down = "drop 320>180 0 .08 1, wood 620 0 .04 .5"
clips.equip_finish = run("bell", "E5 A5 E6", .08, 0, .3) .. ", hit 3500 0 .06 .3"
clips.equip_fly = "breath 900>2600 0 .3 .9, bell 880 .22 .2 .3"
clips.equip_merge = "bell 587 0 .25 .8, bell 880 .02 .25 .6, drop 150>300 0 .14 .8, bell D7 .14 .4 .45"
clips.equip_up = "drop 180>320 0 .08 1, marimba A5 .04 .12 .5"

-- Wheel
clips.wheel_getReward = chord("marimba", "C5 E5 G5", 0, .3, .5) .. ", " .. run("bell", "G6 E6 G6 C7", .08, .1, .3, .5)
do  -- ticks that slow down, as the wheel does
    local ticks, at, gap = {}, 0, .045
    while at < 4 do
        table.insert(ticks, ("wood 1150 %.3f .03 1"):format(at))
        at, gap = at + gap, gap * 1.045
    end
    clips.wheel_roll = table.concat(ticks, ", ")
end
clips.wheel_coin_floating = run("bell", "C7 G6 A6 E6 G6", .07, 0, .2, .5) .. ", breath 1000>2000 0 .4 .3"
clips.wheel_coin_fly = run("bell", "G6 A6 C7", .04, 0, .15, .6) .. ", breath 1400>3600 0 .22 .7"

-- Pets
clips.pet_egg_break = "wood 1500 0 .03 1, click 2800 .05 .03 1, wood 1200 .12 .03 .9, click 2200 .18 .04 1, shaker 3000 .2 .1 .5"
clips.pet_hatch = clips.pet_egg_break .. ", voice 900>1400 .35 .1 .6, voice 1000>1600 .5 .12 .6, " .. run("bell", "C6 E6 G6", .07, .65, .3, .4)
clips.pet_eat_food = "shaker 1400 0 .07 1, shaker 1100 .14 .07 1, shaker 1500 .28 .07 1, drop 260>130 .42 .1 .7"
clips.pet_eat_xp = "drop 300>620 0 .07 .8, drop 360>740 .1 .07 .8, drop 420>900 .2 .07 .8, bell E6 .28 .3 .4"
clips.pet_level_up = run("flute", "C5 E5 G5 C6", .085, 0, .1) .. ", " .. chord("flute", "E6 C6 G5", .36, .5, .45) .. ", " .. run("bell", "C7 E7 G7", .06, .38, .3, .3)
clips.pet_parrot_skill = "voice 1250>1900 0 .1 .9, voice 1900>1100 .11 .16 .9, voice 1300>2000 .32 .1 .8, voice 2000>1200 .43 .2 .8"
clips.pet_shark_skill = "bass E2 0 .25, bass F2 .25 .25, bass E2 .5 .16, bass F2 .66 .16, bass E2 .82 .12, bass F2 .94 .3, crash 700 .94 .5 .5"
clips.pet_parrot_click = "voice 1400>1900 0 .08 .9, voice 1700>1300 .1 .1 .9"
clips.pet_shark_click = "drop 90>170 0 .16 1, drop 120>260 .16 .1 .8, breath 500>900 0 .3 .5"
clips.pet_turtle_click = "voice 300>360 0 .14 .8, voice 340>250 .17 .2 .8, drop 240>120 0 .08 .4"

-- Events
for i, note in ipairs{"C5", "D5", "E5", "G5", "A5", "C6", "D6", "E6"} do
    clips["bubble_boom_" .. i] = ("drop %s>%s 0 .07 1, marimba %s .03 .15 .5, shaker 4000 0 .04 .4"):format(
        ({"C4", "D4", "E4", "G4", "A4", "C5", "D5", "E5"})[i], note, note)
end
clips.battlepass_levelup = run("brass", "E4 G4 C5", .1, 0, .1, .8) .. ", " .. chord("brass", "C5 E5 G5", .32, .5, .5) .. ", bell C7 .34 .5 .4, drop 110>55 .32 .3 .7"
clips.token_inlay = "click 1800 0 .03 1, drop 420>220 .01 .08 .9, bell A5 .05 .3 .5"
clips.token_get_reward = run("pluck", "E5 G5 C6", .07, 0, .2) .. ", " .. run("bell", "E6 G6", .07, .2, .35, .5)
clips.token_reward_fly_end = "marimba C6 0 .1, marimba E6 .04 .2 .8, shaker 4500 0 .05 .4"
clips.boat_race_win = run("brass", "G4 G4 C5 - E5", .1, 0, .1) .. ", " .. chord("brass", "G5 E5 C5", .5, .6, .5) .. ", breath 400>1200 .1 .9 .3"
clips.jar_broke = "hit 2600 0 .1 1, crash 5000 .01 .3 .7, bell 1780 0 .12 .4, bell 2310 .05 .12 .4, wood 700 .12 .04 .6"

for name, text in pairs(clips) do clips[name] = {text, 0, quiet[name]} end
for name, loop in pairs(loops) do clips[name] = loop end
return clips
