return {
    apis = {"voice 196>208 0 .4 .5, voice 208>196 .4 .4 .5, voice 233>220 0 .8 .3", .8, .25, .05},
    level_fail = {run("brass", "E4 D#4 D4", .16, 0, .15, .7) .. ", brass C#4>A3 .48 .45 .7"},
    level_finish = {run("bell", "C6 E6 G6 C7", .06, 0, .3) .. ", drop 200>90 0 .1 .8"},
    level_cheer = {run("brass", "G4 C5 E5", .1, 0, .12) .. ", " .. chord("brass", "G5 E5 C5", .32, .6, .55) ..
                   ", voice 520>330 .95 .1 .8, voice 560>340 1.15 .12 .8, crash 5000 .32 .7 .25"},
}
