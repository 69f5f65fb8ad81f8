/*
 * Turns on the section of higher bets when data arrives for an open event, then triggers SuperBet
 * and BetBlastStart. A click on the entrance opens an introduction that shows the last bet of the
 * profile's list. Other code can ask through a static method whether an event of this type is
 * there.
 */
#include "game/activities/boosts/bet_blast_activity.h"

#include "game/activities/activity_screens.h"
#include "game/activities/small_event_holders.h"
#include "game/core/event_manager.h"
#include "game/data/profile_manager.h"
#include "game/data/records/activity_type.h"
#include "game/ui/locale/locale_manager.h"

static const ActivityClass<BetBlastActivity> betBlastClass{ActivityType::BET_BLAST};

class BetBlastIntroduceController : public Introduction<BetBlastActivity, BetBlastIntroduceHelper> {
    void refreshUI(View& view, const BetBlastActivity&) override;
};

void BetBlastIntroduceController::refreshUI(View& view, const BetBlastActivity&) {
    // A list that ends in 400 shows x400; an empty one leaves the label as it was.
    if (const List<int32_t>& bets = KProfileManager::Instance().BetList(); !bets.empty())
        view.betLabel->setText("x" + std::to_string(bets.back()));
    view.textLabel1->setText(LocaleManager::L(EnumTextKey::bet_blast_desc1));
    view.textLabel2->setText(LocaleManager::L(EnumTextKey::bet_balst_desc2));
    view.buttonLabel->setText(LocaleManager::L(EnumTextKey::common_got_it));
}

bool BetBlastActivity::isBetBlastOpen() {
    return ActivityManager::Instance().getActivityByType(ActivityType::BET_BLAST);
}

void BetBlastActivity::setActivityData(Shared<ActivityData> data) {
    ActivityBase::setActivityData(std::move(data));
    // The base class must have taken the data before this test. The section is then enabled ahead
    // of both events, so their listeners already find it on.
    if (!isOpen()) return;
    KProfileManager::Instance().enableBetCrazeSection(true);
    EventManager::Instance().TriggerEvent(EventKeys::SuperBet);
    EventManager::Instance().TriggerEvent(EventKeys::BetBlastStart);
}

void BetBlastActivity::onEntranceClicked() { introduce<BetBlastIntroduceController>(*this); }
