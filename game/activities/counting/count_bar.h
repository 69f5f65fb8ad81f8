#pragma once

#include "engine/motion/tween.h"

class Image;
class Text;

// The bar of a section and the "3/10" on it. One that has no length is empty.
struct CountBar {
    Image& image;
    Text& label;

    void show(int count, int length) const;  // which ends a count that still runs
    Tween countUp(int from, int to, int length, double seconds) const;

    static float share(int count, int length);              // from 0 to 1
    static double usualTime(int from, int to, int length);  // the further, the longer
};
