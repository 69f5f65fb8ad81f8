/*
 * Reads from the config how much more coins are paid and for which sources, and shows both in an
 * introduction. The list of sources decides which of the slot, attack and raid nodes appear, while
 * the percentage is shown as a total. Other code gets the open event through a static method and
 * reads the same two values from it.
 */
#include "game/activities/boosts/coin_boom_activity.h"

#include <fmt/format.h>

#include <algorithm>

#include "game/activities/activity_screens.h"
#include "game/activities/small_event_holders.h"
#include "game/data/records/activity_type.h"
#include "game/ui/locale/locale_manager.h"

static const ActivityClass<CoinBoomActivity> coinBoomClass{ActivityType::COIN_BOOM};

class CoinBoomIntroduceController : public Introduction<CoinBoomActivity, CoinBoomIntroduceHelper> {
    void refreshUI(View& view, const CoinBoomActivity& boom) override;
};

void CoinBoomIntroduceController::refreshUI(View& view, const CoinBoomActivity& boom) {
    // A source that is listed twice counts once, and an empty list hides all three nodes.
    const auto raises = [&](ItemType source) { return std::ranges::count(boom.getBoomTypes(), source) > 0; };
    view.slotsNode->setActive(raises(ItemType::Coin));
    view.attackNode->setActive(raises(ItemType::Attack));
    view.raidNode->setActive(raises(ItemType::Raid));
    view.slotsLabel->setText(LocaleManager::L(EnumTextKey::slot_spin_button));
    view.attackLabel->setText(LocaleManager::L(EnumTextKey::slot_result_attack));
    view.raidLabel->setText(LocaleManager::L(EnumTextKey::slot_result_raid));
    // The config holds only what comes on top, so the full 100 is added: 50 is shown as 150
    // percent. The long constant makes the sum in 64 bits.
    const std::string percent = LocaleManager::Percent(boom.getBoomPercent() + 100LL);
    view.percentLabel->setText(percent);
    view.valueLabel->setText(LocaleManager::LFormat(EnumTextKey::coinboom_popup_desc_win, percent));
    view.buttonLabel->setText(LocaleManager::L(EnumTextKey::common_got_it));
}

CoinBoomActivity* CoinBoomActivity::getOpenCoinBoomActivity() {
    return ActivityManager::getOpen<CoinBoomActivity>(ActivityType::COIN_BOOM);
}

// The activity's name goes in front, so events with different names can bring their own sprites
// for the same part.
Ref<Sprite> CoinBoomActivity::getActivitySpriteByName(std::string_view name) const {
    return getSpriteByName(fmt::format("{}_{}", activityName, name));
}

void CoinBoomActivity::onInit(const Json& config) {
    ActivityBase::onInit(config);
    // Both values lie inside the boomConfig object, not at the top level of the config.
    Keys(config).in("boomConfig")("boomPercent", boomPercent)("boomTypes", boomTypes);
}

void CoinBoomActivity::onEntranceClicked() { introduce<CoinBoomIntroduceController>(*this); }
