/*
 * Registers the holders of the small event views as components, and turns a press anywhere into
 * the reward view's `clickEvent`.
 */
#include "game/activities/small_event_holders.h"

#include "engine/platform/input.h"

REGISTER_COMPONENT(ActivityEntranceHelper);
REGISTER_COMPONENT(ActivityRewardHelper);
REGISTER_COMPONENT(BetBlastIntroduceHelper);
REGISTER_COMPONENT(CardsBoomIntroduceHelper);
REGISTER_COMPONENT(CardSetBoostIntroduceHelper);
REGISTER_COMPONENT(CoinBoomIntroduceHelper);
REGISTER_COMPONENT(CrossPromotionIntroduceHelper);
REGISTER_COMPONENT(IslandManiaIntroduceHelper);
REGISTER_COMPONENT(IslandMasterIntroduceHelper);
REGISTER_COMPONENT(IslandMasterCompleteHelper);
REGISTER_COMPONENT(IslandRushCellHelper);
REGISTER_COMPONENT(IslandRushIntroduceHelper);
REGISTER_COMPONENT(LuckyBubbleIntroduceHelper);

void ActivityRewardHelper::update(float) {
    // Tests for a press that begins in this frame, so a held pointer raises the event once.
    if (Input::pointerWentDown()) clickEvent();
}
