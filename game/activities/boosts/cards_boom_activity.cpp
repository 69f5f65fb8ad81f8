/*
 * Presents the event in an introduction whose button leads to the card chests of the store, and
 * tells other code by a static method whether an event of this type is there.
 */
#include "game/activities/boosts/cards_boom_activity.h"

#include "game/activities/activity_screens.h"
#include "game/activities/small_event_holders.h"
#include "game/data/records/activity_type.h"
#include "game/store/store_controller.h"
#include "game/ui/locale/locale_manager.h"

static const ActivityClass<CardsBoomActivity> cardsBoomClass{ActivityType::CARDS_BOOM};

class CardsBoomIntroduceController : public Introduction<CardsBoomActivity, CardsBoomIntroduceHelper> {
    void refreshUI(View& view, const CardsBoomActivity&) override;
    void onClick() override;
};

void CardsBoomIntroduceController::refreshUI(View& view, const CardsBoomActivity&) {
    view.tipLabel->setText(LocaleManager::L(EnumTextKey::cards_boom_desc));
    view.buttonLabel->setText(LocaleManager::L(EnumTextKey::cards_boom_buy));
    // The tip is looked up by name and may be absent from a layout, in which case nothing is
    // switched. Where it exists, it shows only while a season card activity is found.
    if (Object* seasonTip = object().findBelow("seasonCardTip"))
        seasonTip->setActive(ActivityManager::Instance().getActivityByType(ActivityType::SEASON_CARD));
}

void CardsBoomIntroduceController::onClick() {
    StoreController::createAndPopup(StoreController::OpenType::CardChests);
    Close();
}

// The activity that is found serves only as a yes or no, so callers get no pointer to hold on to.
bool CardsBoomActivity::isCardBoomAvaliable() {
    return ActivityManager::Instance().getActivityByType(ActivityType::CARDS_BOOM);
}

void CardsBoomActivity::onEntranceClicked() { introduce<CardsBoomIntroduceController>(*this); }
