-- How sounds are written: "INSTRUMENT PITCH START LENGTH VOLUME, ...", for example "bell C6 0 .4, drop 220>60 .1 .2 .8".
-- A pitch is a note or a number of Hz, two with > between them slide. Length and volume may be left out. The instruments
-- are listed in tools/pack/sound.cpp.
local steps = {C = 0, D = 2, E = 4, F = 5, G = 7, A = 9, B = 11}

local function pitch(text)
    local letter, sharp, octave = text:match("^([A-G])(#?)(%d)$")
    if not letter then return tonumber(text) end
    return 440 * 2 ^ ((steps[letter] + #sharp - 9) / 12 + tonumber(octave) - 4)
end

-- One note after the other: run("bell", "C6 E6 G6", .08) begins a note every .08 seconds.
function run(instrument, notes, step, start, length, volume)
    local text, at = {}, start or 0
    for note in notes:gmatch("%S+") do
        if note ~= "-" then  -- a rest
            table.insert(text, ("%s %s %g %g %g"):format(instrument, note, at, length or step * 1.5, volume or 1))
        end
        at = at + step
    end
    return table.concat(text, ", ")
end

-- All at once.
function chord(instrument, notes, start, length, volume)
    return run(instrument, notes, 0, start or 0, length or .5, volume or .5)
end

-- The score as the packer plays it. `loop` is the length of a clip that repeats, 0 for one that doesn't.
function score(text, loop, volume, echo)
    loop = loop or 0
    local lines = {("%s %g %g %g"):format(loop > 0 and "loop" or "once", loop, volume or 1, echo or .25)}
    for note in text:gmatch("[^,]+") do
        local instrument, tone, start, length, volume = note:match("^%s*(%S+)%s+(%S+)%s*(%S*)%s*(%S*)%s*(%S*)%s*$")
        local from, to = tone:match("^(.-)>(.+)$")
        from, to = pitch(from or tone), pitch(to or tone)
        assert(from and to, "no pitch in " .. note)
        table.insert(lines, ("%s %.4f %.4f %.3f %.2f %.2f"):format(
            instrument, tonumber(start) or 0, tonumber(length) or .2, tonumber(volume) or 1, from, to))
    end
    return table.concat(lines, "\n")
end
