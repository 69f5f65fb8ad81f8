#pragma once

#include "engine/motion/flow.h"
#include "engine/widgets/widgets.h"

Flow<> popBadge(Object& badge);  // it appears with a bounce

// The cards that a cards boom adds: their number pops up and flies into the chest's.
class CardsBoomShow : public Component {
public:
    Flow<> play(int moreCards, Vec3 countWorldPos);

private:
    Field<Group> cardsBoomTitle{this, "cardsBoomTitle"};
    Field<Object> moreCardsNode{this, "moreCardsNode"};
    Field<Text> moreCardsLabel{this, "moreCardsLabel"};
};
