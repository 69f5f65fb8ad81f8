#include "game/social/news/island_message_real_time_controller.h"

#include "game/social/news/island_message_item.h"

REGISTER_COMPONENT(IslandMessageRealTimeController);

void IslandMessageRealTimeController::Open(const IslandMessage& msg) {
    UIPanelBase::Open();
    message->Init(msg);
    run(*this, showForAMoment());
}

// By the clock, not by the end of a clip: those stand still while the layer is hidden.
Flow<> IslandMessageRealTimeController::showForAMoment() {
    constexpr double shownSeconds = 2, slideSeconds = 0.2;
    Animate("open");
    co_await seconds(shownSeconds);
    Animate("close");
    co_await seconds(slideSeconds);
    Close();
}
