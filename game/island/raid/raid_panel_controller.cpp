/*
 * Plays the course of a raid over the island: Open names the owner and clears the sum, UseShovel
 * takes away one shovel, OnRaid lets a find fly up and join the sum, and RaidOver hands everything
 * to the result sign. The flows are made of timed waits, so the order of the awaits is the order
 * on the screen. _raided is the one sum they share, and it stays that of one unit of the bet to
 * the end.
 */
#include "game/island/raid/raid_panel_controller.h"

#include <algorithm>

#include "game/content/audio_manager.h"
#include "game/core/util.h"
#include "game/data/profile_manager.h"
#include "game/data/records/target_info.h"
#include "game/ui/locale/locale_manager.h"

REGISTER_COMPONENT(RaidPanelController);

void RaidPanelController::Open(std::shared_ptr<TargetInfo> target) {
    UIPanelBase::Open();
    _targetName = target->target->name;
    head->showOwner(EnumTextKey::raid_user_treasure, target->target);
    head->showBet(KProfileManager::Instance().Bet());
    totalCoinText->setText(Util::toThreeParts(target->raidCoins));
    SetRaidedCoinText({});
    resultCtrl->object().setActive(false);
}

void RaidPanelController::UseShovel() {
    // Shovels vanish from the last to the first. With none left, nothing happens.
    for (std::size_t i = shovelObjs.size(); i-- > 0;)
        if (shovelObjs[i].isActive()) return shovelObjs[i].setActive(false);
}

Flow<> RaidPanelController::OnRaid(Loot found, Vec3 hole) {
    constexpr float farthestFromMiddle = 1.6f;  // so that a long number stays on the screen
    Object& number = flyingCoinNumObj->object();
    // The number rises where the hole is, but x is held within 1.6 of the middle: a hole at 2.3
    // shows its number at 1.6.
    number.setWorldPosition({std::clamp(hole.x, -farthestFromMiddle, farthestFromMiddle), hole.y, 0});
    number.setActive(true);
    flyingCoinNumText->setText(Util::toThreeParts(found.coins));
    flyingCoinNumObj->setTrigger(found.coins > 0 ? "fly_coin" : "no_coin");
    if (found.coins > 0) {
        // The number flies for 1.3 seconds before the sum starts to count, so that the coins seem
        // to arrive in it.
        co_await seconds(1.3);
        co_await AnimateRaidedCoins(found);
    } else {
        AudioManager::Instance().playEffectSound(AudioNames::RaidNoCoins);
        co_await seconds(0.67);
    }
}

Flow<> RaidPanelController::AnimateRaidedCoins(Loot found) {
    // The sum grows at once and only the text lags behind: with 100 stolen and 50 found, _raided
    // is 150 while the text still counts up from 100. The next find thus builds on the full sum.
    const Loot before = std::exchange(_raided, _raided + found);
    co_await Count(before, _raided);
}

Flow<> RaidPanelController::RaidOver(bool perfect, std::int64_t boomCoins, int bet,
                                     std::function<void()> onResultOk) {
    head->showBet(bet);
    // Without a bet above 1 there is nothing to multiply, and the wait below follows at once.
    if (bet > 1) co_await Multiply(bet);
    co_await seconds(0.34);
    underRaidObj->setTrigger("hide");
    perfectRaidObj->setActive(perfect);
    // Loot and boom go over for one unit, because the result multiplies by the bet itself. A
    // product passed here would be multiplied twice.
    resultCtrl->Show(AttackRaidResultController::Outcome::Raid, _raided + Loot{.boom = boomCoins}, bet,
                     _targetName, std::move(onResultOk));
}

// The bet swells in the middle of the screen and dives into the sum.
Flow<> RaidPanelController::Multiply(int bet) {
    Object& plate = *head->betBlock;
    // The scaling isn't awaited, so it runs beside the move, which takes the same 0.3 seconds.
    scaleTo(plate, {1.6f, 1.6f, 1}, 0.3).ease(Ease::InOutSine);
    co_await worldMoveTo(plate, Vec3(0), 0.3).ease(Ease::InOutSine);
    co_await seconds(0.5);
    scaleTo(plate, {0, 0, 1}, 0.3).ease(Ease::InOutSine);
    co_await worldMoveTo(plate, sumPosition(), 0.3).ease(Ease::InOutSine);
    AudioManager::Instance().playSound(AudioNames::MultiBet);
    // Just the text is multiplied: 300 at a bet of 3 counts up to 900 while _raided stays 300. The
    // count takes 0.5 of the 0.7 seconds awaited below.
    Count(_raided, _raided.times(bet));
    co_await seconds(0.7);
}

Tween RaidPanelController::Count(Loot from, Loot to) {
    return valueTo(*this, 0, 1, 0.5, [=, this](float share) { SetRaidedCoinText(from.towards(to, share)); });
}

void RaidPanelController::SetRaidedCoinText(const Loot& loot) {
    raidedCoinsText->setText(LocaleManager::LFormat(EnumTextKey::raid_you_stole, loot.text()));
}
