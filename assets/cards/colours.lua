-- The colours that the table of sets can name.
return {orange = yellow, blue = blue, green = green, teal = "#1FC7A8", red = red, yellow = "#F7C21B", purple = purple, pink = pink}
