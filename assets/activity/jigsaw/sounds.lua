return {
    fanfare = {run("brass", "G4 C5 E5 G5 - E5", .13, 0, .14) .. ", " .. chord("brass", "C6 G5 E5", .8, 1, .55) .. ", crash 5000 .8 1 .3, " ..
               run("bell", "C7 E7 G7 E7 C7 G7", .12, .9, .4, .3)},
}
