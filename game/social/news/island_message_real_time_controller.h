#pragma once

#include "engine/motion/flow.h"
#include "game/social/news/island_message_item.h"
#include "game/ui/ui_base.h"

struct IslandMessage;

// Slides up at the foot of the screen for two seconds to tell what has just happened. It takes no touches.
class IslandMessageRealTimeController : public UIPanelBase {
public:
    void Open(const IslandMessage& msg);

private:
    Flow<> showForAMoment();

    Field<IslandMessageItem> message{this, "message"};
};
