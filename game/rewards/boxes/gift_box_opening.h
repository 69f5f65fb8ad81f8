#pragma once

#include <string>

#include "engine/motion/flow.h"
#include "engine/widgets/widgets.h"
#include "game/data/records/item.h"

class ActivityBoxController;
class CardItemGain;

// How one popup's gift box differs from the others.
struct GiftBoxStyle {
    double pace = 1;           // what every duration is multiplied by
    bool infoButtons = false;  // the rewards explain themselves on a tap
    bool roundFlight = false;  // it flies in on a wide bend, not around the corner
    bool tiers = false;        // four or five rewards stand above each other
    bool showsFive = false;    // of the rewards at most
    bool showsCards = false;   // a dynamic card shows as the card that it has become
};

// A gift box that arrives, opens, spreads its rewards and goes. It only shows: the popup whose template uses
// common/GiftBoxStage claims and credits, and tells the story in a flow:
//
//   giftBox->begin(boxIndex);
//   co_await giftBox->flyIn(from);
//   co_await giftBox->tap();
//   co_await giftBox->open(items);
//   co_await giftBox->tap();
//   co_await giftBox->close();
class GiftBoxOpening : public Component {
public:
    void begin(int boxIndex, const GiftBoxStyle& style = {});

    Flow<> flyIn(Vec3 worldPos);  // and asks for a tap
    Flow<> bounceIn();            // for a box that opens by itself
    Later<bool> tap();            // the next one; a tap that nobody waits for does nothing
    Flow<> open(Items items);     // until all have landed
    Flow<> close();

    void destroyed() override;

private:
    double paced(double seconds) const { return seconds * style.pace; }
    Flow<> askForTap();
    Flow<> dropPrompt();
    Flow<> spread(Items items);
    Object& createView(const Shared<Item>& item);
    Vec2 placeOf(int index, int count) const;

    Field<Group> night{this, "RewardNight"};
    Field<Object> rewardTransform{this, "rewardTransform"};
    Field<Object> tapLabel{this, "tapLabel"};
    Field<Object> closeLabel{this, "closeLabel"};
    Field<Image> effectLight{this, "effectLight"};
    OptionalField<Group> titleSprite{this, "titleSprite"};  // comes with the prompt
    Action onClickCollect{this, "onClickCollect", [this] { Later(nextTap).set(true); }};

    GiftBoxStyle style;
    Ref<ActivityBoxController> _boxController;
    std::vector<Ref<CardItemGain>> cards;
    Later<bool> nextTap;
};
