/*
 * Puts the values it is handed onto the machine's panel and runs the tweens and animator triggers
 * that go with them. The callers work out the spins, the texts and the bet. RefreshSpinLabel keeps
 * the last count, so each call sets the start of the next animated one. Effects that can be asked
 * for again while they run first end the earlier tween.
 */
#include "game/slot/slot_operation_controller.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/widgets/animator.h"
#include "game/data/config_manager.h"
#include "game/hud/widgets/counting_label.h"
#include "game/ui/locale/locale_manager.h"

REGISTER_COMPONENT(KSlotOperationController);
REGISTER_COMPONENT(KSlotAtlasController);

void KSlotOperationController::RefreshSpinLabel(const std::string& text, int spins, int maxSpin, bool anim) {
    constexpr double secondsToFill = 2;
    // The old count is kept uncapped, the goal is capped. From 60 to 70 with a maximum of 50, from
    // is past end and nothing counts.
    const int from = std::exchange(lastSpin, spins), end = std::min(spins, maxSpin);
    const auto share = [maxSpin](int64_t value) {
        return static_cast<float>(value) / static_cast<float>(maxSpin);
    };

    CountingLabel& counter = CountingLabel::of(*m_spinsLabel);
    // Ends an earlier count before its format is replaced, so that it can't run on with the new
    // text.
    counter.finish();
    // Fills the bar as well, so number and bar move together. The caller's text appears at the
    // final value.
    counter.format = [=, this](int64_t value) {
        spinProgress->setFill(share(value));
        return value == end ? text : fmt::format("{}/{}", value, maxSpin);
    };
    if (!anim || from >= end) return counter.show(end);
    counter.show(from);
    counter.countTo(end, share(end - from) * secondsToFill).ease(Ease::Linear);
}

void KSlotOperationController::shieldToSpinAnim(int spins, std::function<void()> callback) {
    constexpr Vec3 tiny{0.1f, 0.1f, 1};
    Object& label = shieldToSpinLabel->object();
    shieldToSpinLabel->setText(fmt::format("+{}", spins));
    label.setActive(true);
    // A sequence still running from an earlier call would shrink and hide the label in the middle
    // of this one.
    killTweens(label);
    label.setScale(tiny);
    Sequence(label)
        .append(scaleTo(label, 1, 0.2))
        .wait(1)
        .append(scaleTo(label, tiny, 0.2))
        .call([&label, callback] {
            label.setActive(false);
            if (callback) callback();
        });
}

void KSlotOperationController::spinRewardAnim(int spins) {
    rewardSpinLabel->setText(fmt::format("+{}", spins));
    if (Animator* animator = commonHolder->get<Animator>()) animator->setTrigger("spinMoveTip");
}

void KSlotOperationController::RefreshBet(int bet) {
    m_betLabel->setText(LocaleManager::LFormat(EnumTextKey::slot_bet_button, bet));
}

void KSlotOperationController::RefreshBetButton(int islandId) {
    m_betButton->object().setActive(islandId >= ConfigManager::Instance().betOpenIsland);
}

void KSlotOperationController::ShowIdleSign(bool shown) {
    // A repeated call must not shrink a sign that already shows and let it grow again.
    if (idleSign->isActive() == shown) return;
    killTweens(*idleSign);
    idleSign->setActive(shown);
    idleSign->setScale({0, 0, 1});
    if (shown) scaleTo(*idleSign, 1, 0.2).delay(0.12);  // when the last result has shrunk away
}

void KSlotOperationController::Release() {
    object().setActive(false);
    object().destroy();
}
