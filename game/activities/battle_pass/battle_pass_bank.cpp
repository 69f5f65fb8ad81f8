/*
 * Shows the bank of a pass and pays it out. The cell reads its figures from the event when it is
 * created; later its owner calls refreshTextStatus for the texts and countUpTo for a gain. The
 * popup hands claimBank to its base class as the request to make, and claimBank asks the server,
 * empties the local bank and returns the outcome.
 */
#include "game/activities/battle_pass/battle_pass_bank.h"

#include "game/activities/activity_request.h"
#include "game/activities/battle_pass/battle_pass_holders.h"
#include "game/net/messages/battle_pass.h"
#include "game/ui/locale/locale_manager.h"

Ref<BattlePassBonusCellController> BattlePassBonusCellController::createCellItem(
    const BattlePassActivity& pass, Object& parent) {
    Object* placed = placePassView(pass, "BonusCell", parent);
    if (!placed) return nullptr;
    auto& cell = placed->add<BattlePassBonusCellController>();
    cell.init(pass);
    return cell;
}

void BattlePassBonusCellController::init(const BattlePassActivity& pass) {
    activity = pass;
    maxSpins = pass.getTrack().maxRewardSpins;
    view = object().getOrAdd<BattlePassBonusCellHelper>();
    view->titleLabel->setText(LocaleManager::L(EnumTextKey::battlepass_bank_title));
    refreshTextStatus();
    setProgressValue(pass.getBonusBankSpins());
}

void BattlePassBonusCellController::refreshTextStatus() {
    if (!activity) return;
    const PassTrack& track = activity->getTrack();
    // Spins gather only past the last stage, so the bar and the rate of spins per badges appear
    // from then on. The lock depends on the purchase alone.
    const bool bought = activity->isPassActive(), filling = activity->getCurStage() > track.maxStage();
    const EnumTextKey before =
        bought ? EnumTextKey::battlepass_bank_desc2 : EnumTextKey::battlepass_bank_desc1;
    const EnumTextKey rate = bought ? EnumTextKey::battlepass_bank_desc4 : EnumTextKey::battlepass_bank_desc3;
    view->textLabel->setText(filling
                                 ? LocaleManager::LFormat(rate, track.unitRewardSpins, track.unitBadgeCount)
                                 : LocaleManager::L(before));
    view->progressNode->setActive(filling);
    view->lockNode->setActive(!bought);
}

void BattlePassBonusCellController::setProgressValue(int current) {
    currentValue = current;
    view->bar().show(current, maxSpins);
}

Tween BattlePassBonusCellController::countUpTo(int current) {
    // The new value is stored at once, while the bar still moves: from 10, countUpTo(25) runs 10
    // to 25, and the next call starts at 25.
    return view->bar().countUp(std::exchange(currentValue, current), current, maxSpins, 0.5);
}

Object& BattlePassBonusCellController::safeBox() const { return *view->safeBoxNode; }

// The payout

void BattlePassBonusClaimController::Open(const BattlePassActivity& pass) {
    backAlpha = 200;
    ClaimPopup::Open(pass.getActivityName());
    activity = pass;
    auto& view = object().getOrAdd<BattlePassBonusClaimHelper>();
    view.onClickEvent.listen(*this, [this] { collect(); });
    view.buttonLabel->setText(LocaleManager::L(EnumTextKey::common_claim));
    view.textLabel->setText(LocaleManager::L(EnumTextKey::battlepass_bank_reward));
    view.bar().show(pass.getBonusBankSpins(), pass.getTrack().maxRewardSpins);
}

Flow<Claim> BattlePassBonusClaimController::claimBank(ActivityRef<BattlePassActivity> pass) {
    if (!pass) co_return {};
    // Name and amount are taken before the wait, since the event may be gone or have a new record
    // when the answer comes. That is also why `pass` is tested again below, while its id can still
    // be logged.
    const std::string name = pass->getActivityName();
    const int banked = pass->getBonusBankSpins();
    C2SClaimPassBonusBank ask;
    ask.activityId = pass.id();
    const auto answer = co_await requestForActivity<S2CClaimPassBonusBank>(ask, name, "claim bonus bank");
    if (answer.succeeded()) {
        // The icon and the login may both offer it.
        if (pass && pass->isJoinActivity()) pass->getActivityData()->bonusBankSpins = 0;
        LogManager::Instance().logPassBonusBank(pass.id(), banked);
    }
    co_return Claim::of(answer);
}
