/*
 * Turns each data record of the bubble event into a batch of bubbles and picks their looks. The
 * batch goes out as ShowLuckyBubble, and the layer opened in onInit listens for it, so that layer
 * has to be there before the first record comes. The looks are sprites named after the event and
 * numbered from 1.
 */
#include "game/activities/lucky_bubble/lucky_bubble_activity.h"

#include <fmt/format.h>

#include "engine/base/random.h"
#include "game/activities/activity_screens.h"
#include "game/activities/lucky_bubble/lucky_bubble_controller.h"
#include "game/activities/small_event_holders.h"
#include "game/core/event_manager.h"
#include "game/core/event_params.h"
#include "game/data/records/activity_data.h"
#include "game/data/records/activity_type.h"
#include "game/ui/locale/locale_manager.h"

static const ActivityClass<LuckyBubbleActivity> luckyBubbleClass{ActivityType::LUCKY_BUBBLE};

class LuckyBubbleIntroduceController : public Introduction<LuckyBubbleActivity, LuckyBubbleIntroduceHelper> {
    void refreshUI(View& view, const LuckyBubbleActivity& bubbles) override;
};

void LuckyBubbleIntroduceController::refreshUI(View& view, const LuckyBubbleActivity& bubbles) {
    view.textLabel->setText(LocaleManager::LFormat(EnumTextKey::lucky_bubble_up, ""));
    view.spinLabel->setText(std::to_string(bubbles.getMaxSpins()));
    view.tipLabel->setText(LocaleManager::L(EnumTextKey::lucky_bubble_desc_launch));
    view.tipLabel2->setText(LocaleManager::L(EnumTextKey::lucky_bubble_desc_bet));
    view.buttonLabel->setText(LocaleManager::L(EnumTextKey::lucky_bubble_button));
}

// Searches down from 10 and stops at the first sprite found, so an atlas with 7 looks is settled
// after four tries. The result is kept; as long as it is 0, the next call searches again.
int LuckyBubbleActivity::getBubbleTypeCount() {
    for (int number = 10; number >= 1 && bubbleTypeCount == 0; --number)
        if (bubbleLook(number)) bubbleTypeCount = number;
    return bubbleTypeCount;
}

// Only the highest number is known, so a gap below it is possible; look 1 then stands in.
Ref<Sprite> LuckyBubbleActivity::pickBubbleLook() {
    const Ref<Sprite> look = bubbleLook(Random::range(1, getBubbleTypeCount() + 1));
    return look ? look : bubbleLook(1);
}

Ref<Sprite> LuckyBubbleActivity::bubbleLook(int number) const {
    return getSpriteByName(fmt::format("{}_{}", activityName, number));
}

void LuckyBubbleActivity::onInit(const Json& config) {
    ActivityBase::onInit(config);
    maxSpins = as<int>(member(config, "maxSpins"));
    LuckyBubbleController::createAndPopup();
}

// The batch is filled before the record is moved into the base call, after which data must not be
// read.
void LuckyBubbleActivity::updateActivityData(Shared<ActivityData> data) {
    luckyBubbleParam batch;
    batch.activityId = activityId;
    if (data->isOpen)
        batch.bubbleItems = data->bubbles;  // the closing record may be a copy of the last batch
    EventManager::Instance().TriggerEvent(EventKeys::ShowLuckyBubble, batch);
    ActivityBase::updateActivityData(std::move(data));
}

void LuckyBubbleActivity::onEntranceClicked() { introduce<LuckyBubbleIntroduceController>(*this); }
