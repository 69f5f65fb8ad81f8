/*
 * Writes an event's remaining time into a label every second, either bare or inside a translated
 * sentence.
 */
#include "game/activities/countdown.h"

#include "engine/widgets/widgets.h"
#include "game/activities/activity_manager.h"
#include "game/ui/locale/locale_manager.h"

static std::string timeLeftOf(const ActivityRef<>& event) {
    // An event that is gone reads the same as one that has run out.
    return event ? event->getLeftTimeInStr() : leftTimeText(0);
}

Timer showTimeLeft(Text& label, const ActivityBase& activity) {
    // The timer belongs to the label, which is why the callback may hold it by reference; the
    // event is held by an ActivityRef that can turn out empty.
    return everySecond(label,
                       [&label, event = ActivityRef<>(activity)] { label.setText(timeLeftOf(event)); });
}

// At the end the word for "finished" stands alone: it fits into no sentence.
Timer showTimeLeft(Text& label, const ActivityBase& activity, EnumTextKey sentence) {
    return everySecond(label, [&label, sentence, event = ActivityRef<>(activity)] {
        const std::string left = timeLeftOf(event);
        label.setText(left == leftTimeText(0) ? left : LocaleManager::LFormat(sentence, left));
    });
}

Timer showEndsIn(Text& label, const ActivityBase& activity) {
    return showTimeLeft(label, activity, EnumTextKey::goldentrade_ends_in);
}
