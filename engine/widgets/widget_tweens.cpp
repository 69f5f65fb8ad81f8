/*
 * Hands valueTo a getter and a setter for each kind of widget; both hold it by reference, so it
 * must still exist whenever they are called.
 */
#include "engine/widgets/widgets.h"

Tween fadeTo(Graphic& g, float to, double seconds) {
    return valueTo(
        g, [&g] { return g.alpha(); }, to, seconds, [&g](float a) { g.setAlpha(a); });
}

Tween fadeTo(Group& g, float to, double seconds) {
    return valueTo(
        g, [&g] { return g.alpha.get(); }, to, seconds, [&g](float a) { g.setAlpha(a); });
}

Tween fillTo(Image& i, float to, double seconds) {
    return valueTo(
        i, [&i] { return i.fill.get(); }, to, seconds, [&i](float f) { i.setFill(f); });
}
