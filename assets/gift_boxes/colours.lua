-- The paper and the ribbon of the ten gift boxes.
return {{red, gold}, {blue, white}, {green, gold}, {yellow, red}, {purple, gold}, {pink, white}, {"#16B8A6", gold},
        {"#E85D2A", "#9BE15D"}, {"#4650C8", pink}, {gold, purple}}
