/*
 * Shows what an attack or a raid brought, and leads out when it is closed. Show stores the whole
 * outcome and starts Count, which raises the number in steps: one unit, then the bet, then the
 * coin boom. Close may cut in at any moment: it stops the counting, writes the final number and
 * calls onResultOk after a short delay. Both OK and a finished share end in Close, and _closing
 * lets just the first of them through.
 */
#include "game/island/result/attack_raid_result_controller.h"

#include "engine/widgets/animator.h"
#include "engine/world/timer.h"
#include "game/activities/boosts/coin_boom_activity.h"
#include "game/analytics/log_manager.h"
#include "game/content/audio_manager.h"
#include "game/hud/effects/effect_manager.h"
#include "game/island/result/coin_boom_icon_controller.h"
#include "game/island/result/target_head.h"
#include "game/social/share.h"
#include "game/ui/locale/locale_manager.h"

REGISTER_COMPONENT(AttackRaidResultController);

void AttackRaidResultController::Show(Outcome outcome, Loot loot, int bet, std::string targetName,
                                      std::function<void()> onResultOk) {
    AudioManager::Instance().playSound(AudioNames::AttackRaidResultShow);
    // All these are stored before Count is started below, since it works from them and not from
    // arguments.
    _outcome = outcome;
    _loot = loot;
    // A bet below 1 counts as 1, or finalLoot would multiply the loot down to nothing.
    _bet = std::max(bet, 1);
    _targetName = std::move(targetName);
    _onResultOk = std::move(onResultOk);

    object().setActive(true);
    btnShare->setActive(outcome != Outcome::Blocked);
    if (outcome != Outcome::Blocked)
        LogManager::Instance().logShareShow(outcome == Outcome::Raid ? "raid" : "attack");
    // A raid passes 1, which hides the plate.
    showBetOn(*betText, outcome == Outcome::Raid ? 1 : _bet);
    _counting = run(*this, Count());
}

// A raid's panel has multiplied its sum already; an attack's is multiplied here.
Flow<> AttackRaidResultController::Count() {
    // Nothing is left to count up here, so the number stands from the start, and the boom waits
    // until the sign's animation has reported that it is over.
    if (_outcome == Outcome::Raid || _bet == 1) {
        SetCoinNum(finalLoot(false));
        co_await _appeared;
    } else {
        // Leaves the boom out, which joins at the end. An attack with 100 coins, 10 extra, a boom
        // of 20 and a bet of 3 shows 100 (+10), then 300 (+30), and at last 360 (+30).
        const Loot single{_loot.coins, _loot.extra};
        SetCoinNum(single);
        co_await seconds(1.1);
        AudioManager::Instance().playSound(AudioNames::MultiBet);
        co_await seconds(0.2);
        // Kept in a member so that Close can kill the tween while it runs.
        _coinTweener = valueTo(*this, 0, 1, 0.5, [=, this](float share) {
            SetCoinNum(single.towards(finalLoot(false), share));
        });
        co_await _coinTweener;
    }
    if (finalLoot(true).boom > 0) co_await FlyBoomIcon();
    // Written even when no icon could fly, so the number is right without the prefab too.
    SetCoinNum(finalLoot(true));
}

// Needs an open coin boom event, whose sprite is used without a check. Count comes here only when
// finalLoot(true) holds a boom, and that takes such an event.
Flow<> AttackRaidResultController::FlyBoomIcon() {
    const Ref<Template> view = coinBoomIconPrefab;
    auto* icon = view ? view->instantiate(animNode.get()).get<CoinBoomIconController>() : nullptr;
    if (!icon) co_return;

    // SetCoinNum writes the coins of a raid into the first line and those of an attack into the
    // second. The two choices must agree, or the icon flies to the name.
    const Text& coinLine = _outcome == Outcome::Raid ? *resultDescText1 : *resultDescText2;
    // Half the width that the text fills, at most half its box: in a box of 400, a text of 300
    // ends at 150 and one of 500 at 200.
    const float lineEnd = std::min(coinLine.preferredSize().x, coinLine.object().size().x) / 2;
    const Vec3 end = coinLine.object().toWorld({lineEnd, 0, 0});
    icon->setActivityIcon(
        CoinBoomActivity::getOpenCoinBoomActivity()->getSpriteByName(ActivityBase::activityIconName));
    co_await icon->showCoinBoomAnim(end);
    EffectManager::Instance().showCoinBoomEffect("coinBoomRaid", end);
}

// A boom is paid either way, but shows only while its event is open.
Loot AttackRaidResultController::finalLoot(bool withBoom) const {
    Loot loot = _loot.times(_bet);
    // Without the boom the text also keeps its plain colour, as Loot::text colours by it.
    if (!withBoom || !CoinBoomActivity::getOpenCoinBoomActivity()) loot.boom = 0;
    return loot;
}

void AttackRaidResultController::SetCoinNum(const Loot& loot) {
    using Key = EnumTextKey;
    const std::string name = "<color=#C16BB6>" + _targetName + "</color>", coins = loot.text();
    const auto write = [this](Key first, const std::string& inFirst, Key second,
                              const std::string& inSecond) {
        resultDescText1->setText(LocaleManager::LFormat(first, inFirst));
        resultDescText2->setText(LocaleManager::LFormat(second, inSecond));
    };
    switch (_outcome) {
        case Outcome::Hit: return write(Key::attack_user_win1, name, Key::attack_user_win2, coins);
        case Outcome::Blocked: return write(Key::attack_user_block1, name, Key::attack_user_block2, coins);
        case Outcome::Raid: return write(Key::raid_normal1, coins, Key::raid_normal2, name);
    }
}

void AttackRaidResultController::OnResultShare() {
    // A second tap during a share starts no other one.
    if (!_closing && !_sharing.isRunning()) _sharing = run(*this, Share());
}

Flow<> AttackRaidResultController::Share() {
    co_await share(_outcome == Outcome::Raid ? ShareTopic::Raid : ShareTopic::Attack);
    // If OK has closed the sign in the meantime, this does nothing.
    Close(false);
}

void AttackRaidResultController::Close(bool ok) {
    if (std::exchange(_closing, true)) return;
    // Both are stopped before the last SetCoinNum below, or a running count could write a smaller
    // number over it.
    _counting.stop();
    _coinTweener.kill();
    showBetOn(*betText, 1);
    animNode->setActive(false);
    SetCoinNum(finalLoot(true));

    if (auto* animator = object().get<Animator>()) animator->setTrigger("hide");
    // The 0.3 seconds leave time for the hiding before the mode is left.
    after(*this, 0.3, _onResultOk);
    if (ok && _outcome != Outcome::Raid) LogManager::Instance().LogBeginner("attack", "result_ok");
}
