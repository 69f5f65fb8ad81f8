-- Music, written bar by bar. Every piece repeats without a seam.
local pieces = {}

-- Puts bars together: `parts` are functions (chord of the bar, start of the bar, number of the bar) -> notes.
local function piece(beat, chords, parts)
    local notes, start = {}, 0
    for bar, name in ipairs(chords) do
        for _, part in ipairs(parts) do
            local text = part(name, start, bar)
            if text ~= "" then table.insert(notes, text) end
        end
        start = start + 4 * beat
    end
    return {table.concat(notes, ", "), start, .5, .22}
end

local harmony = {
    C = {"C3", "E4 G4 C5"}, G = {"G2", "D4 G4 B4"}, Am = {"A2", "E4 A4 C5"}, F = {"F2", "F4 A4 C5"}, Dm = {"D3", "F4 A4 D5"},
    Em = {"E3", "E4 G4 B4"}, E = {"E3", "E4 G#4 B4"}, A = {"A2", "E4 A4 C#5"},
}

-- The island: a lazy afternoon with a ukulele, a marimba and a shaker.
do
    local beat = 60 / 104
    local melody = {
        "E5 - G5 A5 - G5 E5 -", "D5 - E5 G5 - E5 D5 -", "C5 - E5 A5 - G5 E5 C5", "D5 - - - G5 - A5 -",
        "E5 - G5 A5 - C6 A5 G5", "E5 - D5 E5 - G5 E5 -", "F5 - A5 C6 - A5 G5 E5", "D5 - E5 D5 C5 - - -",
        "C6 - A5 G5 - E5 G5 -", "A5 - G5 E5 - D5 E5 -", "F5 - G5 A5 - C6 A5 -", "G5 - - E5 D5 - - -",
        "E5 - G5 A5 - G5 E5 D5", "C5 - E5 G5 - A5 G5 -", "A5 - G5 F5 - E5 D5 -", "C5 - - G4 C5 - - -"}
    pieces.bgm_island = piece(beat, {"C", "G", "Am", "G", "C", "Em", "F", "C", "Am", "Em", "F", "G", "C", "Am", "F", "C"}, {
        function(_, start, bar) return run("marimba", melody[bar], beat / 2, start, .3, .62) end,
        function(name, start)  -- strummed on the off-beats
            local text = {}
            for _, at in ipairs{.5, 1.5, 2, 3, 3.5} do
                table.insert(text, run("pluck", harmony[name][2], .012, start + at * beat, .2, at % 1 == 0 and .16 or .24))
            end
            return table.concat(text, ", ")
        end,
        function(name, start)
            local root = harmony[name][1]
            return ("bass %s %.3f .4 .55, bass %s %.3f .3 .4"):format(root, start, root, start + 2.5 * beat)
        end,
        function(_, start)
            local text = {}
            for i = 0, 7 do table.insert(text, ("shaker 5200 %.3f .04 %g"):format(start + i * beat / 2, i % 2 == 1 and .22 or .11)) end
            table.insert(text, ("wood 900 %.3f .04 .2"):format(start + beat))
            table.insert(text, ("wood 900 %.3f .04 .2"):format(start + 3 * beat))
            return table.concat(text, ", ")
        end,
        function(_, start, bar) return bar % 8 == 0 and run("flute", "G5 A5 C6 E6", beat / 4, start + 3 * beat, .12, .14) or "" end,
    })
end

-- Attacks and raids: pirates on the move.
do
    local beat = 60 / 138
    local melody = {
        "A4 - A4 B4 C5 - A4 -", "E5 - D5 C5 B4 - G4 -", "A4 - A4 B4 C5 - D5 -", "E5 - - - E5 - - -",
        "F5 - E5 D5 C5 - A4 -", "G5 - F5 E5 D5 - B4 -", "C5 - B4 A4 G#4 - B4 -", "A4 - - - A4 - - -",
        "A5 - G5 - E5 - C5 -", "G5 - F5 - D5 - B4 -", "F5 - E5 - C5 - A4 -", "E5 - G#4 - B4 - - -"}
    pieces.bgm_action = piece(beat, {"Am", "Em", "Am", "E", "F", "G", "E", "Am", "Am", "G", "F", "E"}, {
        function(_, start, bar) return run("brass", melody[bar], beat / 2, start, .2, .34) end,
        function(name, start)
            return run("bass", ("%s - %s %s - %s %s -"):gsub("%%s", harmony[name][1]), beat / 2, start, .2, .6)
        end,
        function(name, start)
            local text = {}
            for at = 0, 3 do table.insert(text, run("pluck", harmony[name][2], .01, start + (at + .5) * beat, .15, .2)) end
            return table.concat(text, ", ")
        end,
        function(_, start)
            return ("drop 120>48 %.3f .2 .8, drop 120>48 %.3f .2 .8, hit 2200 %.3f .1 .3, hit 2200 %.3f .1 .3, shaker 6000 %.3f .04 .2, shaker 6000 %.3f .04 .2")
                :format(start, start + 2 * beat, start + beat, start + 3 * beat, start + 1.5 * beat, start + 3.5 * beat)
        end,
    })
end

-- Waves that come and go, with a gull now and then.
pieces.sea_sound = {"breath 500>900 0 5 1, breath 700>350 2.5 6 .9, breath 900>500 6 5 1, breath 400>800 8 6 .8, breath 1800>900 3.2 2 .25, " ..
    "breath 1600>800 9 2.2 .25, voice 1100>1500 4.4 .12 .05, voice 1500>1000 4.55 .3 .06, voice 1150>1500 5 .1 .04, voice 1450>980 5.12 .3 .05", 12, .4, .3}

musicWriting = {piece = piece, harmony = harmony}  -- for the events that bring their own

return pieces
