/*
 * Shows the icon of a pack while it can be bought and the tutorial is over, and opens the pack's
 * popup on a click. PackIcon owns the tick and the click, and asks its subclass for the seconds
 * left; 0 both hides the icon and stops the click.
 */
#include "game/store/packs/pack_entrances.h"

#include "game/activities/activity_screens.h"
#include "game/activities/entrances/activity_entrance_base.h"
#include "game/activities/small_event_holders.h"
#include "game/core/time_util.h"
#include "game/store/packs/pack_activities.h"
#include "game/store/packs/pack_popups.h"
#include "game/ui/guide/guide_util.h"

void PackEntranceController::refreshTime() {
    if (GuideUtil::IsServerGuideFinish()) ActivityEntranceController::refreshTime();
    else showIcon(false);
}

void PackIcon::Open() {
    UIBase::Open();
    auto& view = object().getOrAdd<ActivityEntranceHelper>();
    view.clickEvent.listen(*this, [this] {
        // Asked again at the click, because the pack may have run out or been bought up since the
        // last tick.
        if (secondsLeft() > 0 && ActivityEntranceBase::canOpenActivity()) openPopup();
    });
    everySecond(*this, [this, &view] {
        const int64_t left = secondsLeft();
        object().setActive(left > 0 && GuideUtil::IsServerGuideFinish());
        view.timeLabel->setText(TimeUtil::second2String(left, false));
    });
}

Ref<AchievementPackEntranceController> AchievementPackEntranceController::CreateEntranceIcon() {
    return UIManager::Instance().Open<AchievementPackEntranceController>();
}

int64_t AchievementPackEntranceController::secondsLeft() {
    StoreManager& store = StoreManager::Instance();
    return store.IsAchievementPackAvailable() ? store.GetAchievementPackExpireTime() : 0;
}

void AchievementPackEntranceController::openPopup() { AchievementPackController::createAndPopup(); }

Ref<TriggerPackEntranceController> TriggerPackEntranceController::createPackIcon(
    Shared<TriggerProduct> product) {
    return openActivityScreen<TriggerPackEntranceController>(offerViewPath(product->packName, "PackEntrance"),
                                                             product);
}

void TriggerPackEntranceController::Open(Shared<TriggerProduct> product) {
    // Stored before the base class opens, since its tick and click reach the product through
    // secondsLeft.
    _triggerProduct = std::move(product);
    PackIcon::Open();
}

int64_t TriggerPackEntranceController::secondsLeft() {
    // A pack that is bought up counts as expired, so its icon goes even while the window still
    // runs.
    return StoreManager::Instance().isBoughtUp(*_triggerProduct) ? 0 : triggerPackSecondsLeft();
}

void TriggerPackEntranceController::openPopup() { PackMainController::createAndPopup(_triggerProduct); }
