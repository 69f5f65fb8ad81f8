/*
 * Counts the holds and switches the object only when the count leaves zero or returns to it.
 */
#include "game/ui/hold.h"

#include "engine/world/object.h"

void HeldView::AddHold() {
    if (holds_++ == 0) object().setActive(true);
}

void HeldView::RemoveHold() {
    if (holds_ == 0) return;
    if (--holds_ == 0) object().setActive(false);
}
