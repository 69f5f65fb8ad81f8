sprite("gifts_tab_select", 172, 72, "social/tab", {front = true})
sprite("gifts_tab_normal", 172, 72, "social/tab")
sprite("gifts_card_fan", 120, 120, "cardfan")
