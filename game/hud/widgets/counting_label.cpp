/*
 * Ends the running count before a new number is shown or counted to, so two counts never write to
 * the same text.
 */
#include "game/hud/widgets/counting_label.h"

#include "engine/widgets/widgets.h"
#include "game/core/util.h"

REGISTER_COMPONENT(CountingLabel);

CountingLabel& CountingLabel::of(Text& label) { return label.object().getOrAdd<CountingLabel>(); }

void CountingLabel::show(std::int64_t number) {
    finish();
    write(number_ = number);
}

Tween CountingLabel::countTo(std::int64_t number, double seconds) {
    finish();
    // number_ takes the target at once: counting from 0 to 500, number() is 500 from the start.
    const std::int64_t from = std::exchange(number_, number);
    if (from == number) return {};
    return count_ = ::countTo(*this, from, number, seconds, [this](std::int64_t step) { write(step); });
}

void CountingLabel::write(std::int64_t number) {
    if (Text* label = object().get<Text>())
        label->setText(format ? format(number) : Util::toThreeParts(number));
}
