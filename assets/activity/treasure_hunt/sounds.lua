-- The tomb's music creeps along in a minor key, over a slow drum.
local beat, notes = 60 / 92, {}
for bar, tune in ipairs{"A4 - B4 C5 - B4 A4 -", "G#4 - A4 B4 - - E4 -", "A4 - C5 E5 - F5 E5 -", "D5 C5 B4 G#4 A4 - - -",
                        "E5 - F5 G#5 - F5 E5 -", "D5 - E5 F5 - E5 D5 -", "C5 - D5 E5 - C5 A4 -", "B4 G#4 F4 G#4 A4 - - -"} do
    local start = (bar - 1) * 4 * beat
    table.insert(notes, run("flute", tune, beat / 2, start, .36, .45))
    table.insert(notes, run("pluck", bar % 4 == 2 and "E3 B3 E4 B3" or "A2 E3 A3 E3", beat, start, .5, .4))
    table.insert(notes, ("drop 110>50 %.3f .25 .7, wood 700 %.3f .04 .3, drop 130>60 %.3f .2 .4"):format(start, start + 1.5 * beat, start + 2 * beat))
end

return {
    treasure_bgm = {table.concat(notes, ", "), 32 * beat, .5, .35},
    jar_broke = {"hit 2600 0 .12 1, crash 4200 .02 .3 .5, " .. run("wood", "1900 1400 2300 1700", .05, .08, .03, .5)},
    stone_doors = {"drop 110>38 0 .5 1, hit 500 0 .25 .9, breath 260>120 .1 .7 .6"},
    big_reward = {run("brass", "A4 C5 E5", .11, 0, .12) .. ", " .. chord("brass", "A5 E5 C#5", .36, .7, .55) .. ", " .. run("bell", "A6 C#7 E7", .08, .4, .4, .3)},
    grand_reward = {run("bell", "C6 E6 G6 C7 E7 G7", .08, 0, .5, .5) .. ", " .. chord("brass", "C5 E5 G5", .45, .9, .5) .. ", crash 5000 .45 .9 .3"},
}
