// The top bar's row of shields, and the countdown of a protection.

#include <fmt/format.h>

#include <algorithm>

#include "engine/world/timer.h"
#include "game/app/game_manager.h"
#include "game/core/event_manager.h"
#include "game/core/server_clock.h"
#include "game/data/local_storage.h"
#include "game/data/profile_manager.h"
#include "game/hud/shield_flight.h"
#include "game/hud/top_ui_controller.h"
#include "game/hud/widgets/atlas_sprite.h"
#include "game/hud/widgets/countdown.h"
#include "game/slot/slot_manager.h"
#include "game/ui/locale/locale_manager.h"
#include "game/ui/tips.h"

static constexpr int fewestPlaces = 3, mostPlaces = 5, mostFlyingShields = 20;
static constexpr std::string_view protectionKey = "attackProtectionTime";

void TopUIController::refreshShield() {
    const KProfileManager& player = KProfileManager::Instance();
    // The sprite's name is built from this number, so it has to stay between 3 and 5.
    const int places = std::clamp(player.SHIELD_CAPACITY, fewestPlaces, mostPlaces);
    const float spacing = places == fewestPlaces ? 30 : 20;

    setAtlasSprite(*shieldBack, topUIAtlas, fmt::format("top_ui_shield{}_bg", places));
    for (int place = 0; place < static_cast<int>(shieldArr.size()); ++place) {
        // Centres the row on 0: three places lie at -30, 0 and 30, four at -30, -10, 10 and 30,
        // five from -40 to 40 in steps of 20.
        Object& icon = shieldArr[place].object();
        icon.setActive(place < player.Shields());
        icon.setPosition({(place - (places - 1) / 2.0f) * spacing, icon.position().y, 0});
    }
}

void TopUIController::showShieldAnim(int shield, int toSpins) {
    if (shieldAnimFlag) return;  // the row catches up when the flight under way ends
    // With nothing to fly, the end is still announced, for those who wait for it.
    if (shield < 1) return EventManager::Instance().TriggerEvent(EventKeys::SlotItemAnimEnd);
    shieldAnimFlag = true;

    std::vector<Ref<Object>> emptyPlaces;
    // A place is empty when its icon is hidden, so the row must not be refreshed before this. With
    // a capacity of 3 and one shield showing, two places are handed over.
    for (int place = 0; place < std::min(mostPlaces, KProfileManager::Instance().SHIELD_CAPACITY); ++place)
        if (Object& icon = shieldArr[place].object(); !icon.isActive()) emptyPlaces.push_back(icon);

    const auto onArrived = [this, toSpins] {
        // Cleared before the event goes out, so that a listener can start the next flight at once.
        shieldAnimFlag = false;
        refreshShield();
        if (toSpins > 0)
            after(*this, 0.35, [toSpins] {
                // The slot is looked up when the timer fires, since it may have gone by then.
                if (const auto slot = GameManager::Instance().slotManager) slot->shieldToSpinAnim(toSpins);
            });
        EventManager::Instance().TriggerEvent(EventKeys::SlotItemAnimEnd);
    };
    // Limits only how many are seen flying; the spins and the final count in the row don't depend
    // on it.
    ShieldFlight::start(object(), std::min(shield, mostFlyingShields), shieldArr[1].object().worldPosition(),
                        std::move(emptyPlaces), onArrived);
}

void TopUIController::refreshAttackProtect() {
    // A stored text that can't be read counts as no protection.
    if (!readSetting(LocalStorage::GetString(protectionKey), attackProtectEndTime)) attackProtectEndTime = 0;
    if (ServerClock::now() < attackProtectEndTime) startAttackProtectShow();
    else endAttackProtectShow();
}

void TopUIController::startAttackProtectShow() {
    for (const Ref<Image>& icon : shieldArr) setAtlasSprite(*icon, topUIAtlas, "top_ui_shield2");
    attackProtectNode->setActive(true);
    // Fills in the label now instead of at the next tick of the timer, up to a second later.
    refreshTimer();
}

void TopUIController::endAttackProtectShow() {
    for (const Ref<Image>& icon : shieldArr) setAtlasSprite(*icon, topUIAtlas, "top_ui_shield");
    attackProtectNode->setActive(false);
    // Overwrites the stored time too, so that a later refreshAttackProtect doesn't find the old
    // one.
    LocalStorage::SetString(protectionKey, "0");
    attackProtectEndTime = 0;
}

void TopUIController::refreshTimer() {
    if (attackProtectEndTime <= 0) return;
    const std::int64_t left = timeUntil(attackProtectEndTime);
    if (left > 0) attackProtectLabel->setText(clockText(left));
    else endAttackProtectShow();
}

void TopUIController::onClickAttackProtect() {
    CommonTextTipController::createAndPopup(attackProtectNode->worldPosition(),
                                            LocaleManager::L(EnumTextKey::building_wheel_protect), 3);
}
