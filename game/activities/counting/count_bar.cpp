/*
 * Draws a count against a length, as a fill and as text, at once or as a running count.
 */
#include "game/activities/counting/count_bar.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/widgets/widgets.h"
#include "game/core/game_util.h"

static void writeCount(Text& label, std::int64_t count, int length) {
    label.setText(fmt::format("{}/{}", count, length));
}

void CountBar::show(int count, int length) const {
    killTweens(image.object());
    killTweens(label.object());
    image.setFill(share(count, length));
    writeCount(label, count, length);
}

Tween CountBar::countUp(int from, int to, int length, double seconds) const {
    // Sets the start and ends any earlier count before the new tweens begin.
    show(from, length);
    fillTo(image, share(to, length), seconds);
    return countTo(label, from, to, seconds,
                   [&label = label, length](std::int64_t count) { writeCount(label, count, length); });
}

float CountBar::share(int count, int length) {
    // 3 of 10 gives 0.3 and 12 of 10 gives 1, though the text still says 12/10.
    return length > 0 ? std::clamp(static_cast<float>(count) / static_cast<float>(length), 0.0f, 1.0f) : 0;
}

double CountBar::usualTime(int from, int to, int length) {
    // The larger count goes first, so counting down takes as long as counting up.
    return GameUtil::getDiffPercentTime(share(std::max(from, to), length), share(std::min(from, to), length));
}
