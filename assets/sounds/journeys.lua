-- The sounds and the music of the voyages, the road race and the quest.
require "sounds.music"
local piece, harmony = musicWriting.piece, musicWriting.harmony
local voyage, road = {}, {}

voyage.vot_cup_click = "wood 820 0 .05 1, drop 300>220 .01 .08 .6"
voyage.vot_cup_rise = "breath 400>1600 0 .35 .6, " .. run("wood", "500 620 760 900", .08, 0, .04, .6)
voyage.vot_cup_fall = "breath 1600>400 0 .3 .5, drop 220>110 .34 .1 1, wood 600 .34 .05 .8"
voyage.vot_audience_happy = "voice 330>520 0 .45 .4, voice 262>415 .04 .5 .4, voice 392>660 .08 .4 .3, " .. run("bell", "C6 E6 G6 C7", .07, .1, .3, .4)
voyage.vot_audience_upset = "voice 330>196 0 .7 .4, voice 262>147 .05 .75 .4, " .. run("brass", "E4 D#4 D4", .2, .1, .18, .5) .. ", brass C#4>A3 .7 .5 .5"
voyage.vot_ship = "breath 500>1100 0 .9 .7, bell G5 0 .4 .5, bell G5 .22 .6 .5"

road.westrush_skip = "breath 600>2800 0 .3 .9, pluck A4 0 .2 .6"
road.westrush_reward = run("pluck", "A4 C5 D5 E5 A5", .07, 0, .25) .. ", bell A6 .36 .4 .4"
road.westrush_grid_up = "drop 200>340 0 .1 1, pluck E5 .06 .2 .6"
road.westrush_charge = run("drop", "150>90 150>90 170>100 150>90 150>90 170>100", .1, 0, .09) .. ", brass E4>A4 .3 .35 .5"
road.westrush_bigwin = run("pluck", "A4 C5 E5 A5 C6 E6", .06, 0, .2) .. ", " .. chord("brass", "A4 C#5 E5 A5", .4, .8, .45) .. ", " .. run("bell", "E6 A6 C#7 E7", .08, .42, .4, .35)
for i, note in ipairs{"C5", "D5", "E5", "G5", "A5", "C6"} do
    road["westrush_step" .. i] = ("marimba %s 0 .1 .6, wood 520 0 .03 .5"):format(note)
end
road.jump = "drop 260>720 0 .22 .8, breath 700>2200 0 .2 .3"
road.skerrin_cheer = "voice 392>700 0 .16 .5, voice 740>520 .18 .34 .5"
road.westrush_charge_short = run("drop", "150>90 170>100 190>110 220>130", .09, 0, .08) .. ", breath 500>2600 .2 .45 .6"
road.mega_move_start = "hit 1800 0 .15 .9, drop 140>50 0 .4 1, breath 400>2400 0 1 .8"
road.mega_move_end = "breath 2400>400 0 .6 .8, drop 180>70 .05 .25 .7"

for _, clips in ipairs{voyage, road} do
    for name, text in pairs(clips) do clips[name] = {text} end
end
road.mega_move = {run("drop", "150>90 150>90 170>100 - 150>90 150>90 170>100 -", .08, 0, .07, .7) .. ", breath 1400>1700 0 .7 .5", .64, .7}

-- A tune in eighths over a bass and strummed off-beats; `drums` is a bar of them.
local function tune(pace, instrument, chords, melody, drums)
    local beat = 60 / pace
    return piece(beat, chords, {
        function(_, start, bar) return run(instrument, melody[bar], beat / 2, start, .26, .42) end,
        function(name, start) return run("bass", (harmony[name][1] .. " "):rep(2), beat * 2, start, .35, .6) end,
        function(name, start)
            return run("pluck", harmony[name][2], .012, start + beat, .2, .22) .. ", " ..
                run("pluck", harmony[name][2], .012, start + 3 * beat, .2, .22)
        end,
        function(_, start) return run("wood", drums, beat / 4, start, .04, .2) end,
    })
end

-- A shanty.
voyage.vot_bgm = tune(116, "flute", {"Am", "Am", "G", "G", "Am", "F", "E", "Am"}, {
    "E5 - E5 E5 E5 - A4 -", "C5 - E5 E5 A5 - E5 -", "D5 - D5 D5 D5 - G4 -", "B4 - D5 D5 G5 - D5 -",
    "E5 - E5 E5 E5 - G5 -", "A5 - F5 A5 C6 - A5 -", "G#5 - E5 D5 B4 - D5 -", "C5 - A4 - A4 - - -",
}, "500 - - - 900 - - - 500 - 500 - 900 - - -")

-- A gallop.
road.westrush_bgm = tune(132, "pluck", {"C", "C", "F", "C", "Am", "F", "G", "C"}, {
    "G4 C5 E5 G5 - E5 G5 -", "A5 G5 E5 C5 - D5 E5 -", "F5 - A5 C6 - A5 F5 A5", "G5 - E5 - C5 - - -",
    "A4 C5 E5 A5 - G5 E5 -", "F5 A5 C6 A5 - G5 F5 -", "D5 G5 B5 G5 D5 - E5 D5", "C5 - G4 - C5 - - -",
}, ("900 - 700 700 "):rep(4))

-- A tavern below deck.
local quest = {quest_bgm = tune(124, "marimba", {"Dm", "Dm", "C", "Dm", "F", "C", "A", "Dm"}, {
    "D5 - F5 A5 - F5 D5 -", "A5 G5 F5 E5 F5 - D5 -", "C5 - E5 G5 - E5 C5 E5", "F5 E5 D5 - A4 - - -",
    "F5 - A5 C6 - A5 F5 -", "G5 F5 E5 D5 E5 - G5 -", "A5 - E5 C#5 E5 - A4 -", "D5 - A4 - D5 - - -",
}, ("500 - 900 - "):rep(4))}

return {voyage = voyage, road = road, quest = quest}
