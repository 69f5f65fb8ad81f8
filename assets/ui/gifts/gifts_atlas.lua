sprite("gifts_tab_select", 172, 72, "social/tab", {front = true})
sprite("gifts_tab_normal", 172, 72, "social/tab")
sprite("gifts_card_fan", 120, 120, "event/collage", {things = {{"cardfan", 60, 60, 84, 84}}})

require "pictures.event_look"
sprite("gifts_heap", 400, 180, "event/collage", {lifted = true, things = {
    {"cardfan", 96, 104, 120, 120, {}, -14}, scattered("bolt", {{300, 92, 104, 16}}),
    {"gift", 200, 92, 156, 156, {colour = red, band = gold}}, scattered("coin", {{290, 144, 54, 10}, {340, 146, 48, -12}, {48, 148, 46}}),
    scattered("sparkle", {{116, 26, 36}, {356, 50, 40}})}}, {density = 1})
