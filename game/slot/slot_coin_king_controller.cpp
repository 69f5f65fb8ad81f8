/*
 * Shows the player whom the raid will hit, and a badge with the bet unless the bet is 1. An
 * animated Refresh shrinks the whole widget, changes the player at zero size and grows it again; a
 * plain one changes the player at once and redraws the badge.
 */
#include "game/slot/slot_coin_king_controller.h"

#include "game/core/util.h"
#include "game/data/profile_manager.h"
#include "game/data/records/target_info.h"
#include "game/ui/locale/locale_manager.h"

REGISTER_COMPONENT(SlotCoinKingController);

void SlotCoinKingController::Refresh(const Shared<TargetInfo>& target, bool anim) {
    // An earlier refresh may have been cut off half shrunk, so the size is put back as well.
    killTweens(object());
    object().setScale(1);
    if (!anim) {
        ShowTarget(target);
        return refreshBet();
    }
    Sequence(object())
        .append(scaleTo(object(), {0, 0, 1}, 0.3))
        .call([this, target] { ShowTarget(target); })
        .wait(0.3)
        .append(scaleTo(object(), 1, 0.3).ease(Ease::OutBack));
}

void SlotCoinKingController::ShowTarget(const Shared<TargetInfo>& target) {
    // Without a target the last player stays, though the animation still plays.
    if (!target) return;
    avatarNameController->Init(target->target);
    coinText->setText(Util::toThreeParts(target->raidCoins));
}

void SlotCoinKingController::RestartAvatar() {
    avatarImage->setActive(false);
    avatarImage->setActive(true);
}

void SlotCoinKingController::refreshBet() {
    if (KProfileManager::Instance().Bet() == 1) hideBet();
    else showBet();
}

void SlotCoinKingController::hideBet() {
    const auto place = [](Object& text, int y) {
        killTweens(text);
        text.setPosition({text.position().x, y, 0});
    };
    betImage->object().setActive(false);
    place(nameText->object(), nameBetY);
    place(coinText->object(), coinBetY);
}

void SlotCoinKingController::showBet() {
    // Puts both texts back at their resting heights and ends their moves, so repeated calls don't
    // add up.
    hideBet();
    // With the default settings the name moves from 22 to 39 and the coins from -17 to 0.
    moveYTo(nameText->object(), static_cast<float>(nameBetY + diffY), 0.2);
    moveYTo(coinText->object(), static_cast<float>(coinBetY + diffY), 0.2);

    Object& badge = betImage->object();
    betText->setText(LocaleManager::LFormat(EnumTextKey::common_winx, KProfileManager::Instance().Bet()));
    badge.setActive(true);
    killTweens(badge);
    badge.setScale({0, 0, 1});
    scaleTo(badge, {0.5f, 0.5f, 1}, 0.2);
}
