/*
 * Keeps the treasure hunt's entrance icon in step with the tokens and symbols the player holds.
 * Plain refreshes jump straight to the activity's numbers, while showActivityAnim plays a gain as
 * one or more fillings of the bar and then refreshes, so that the icon ends on the true state.
 * _curProgress and _lastCount hold what is on screen, not what is owned, and the animation starts
 * from them.
 */
#include "game/activities/treasure_hunt/treasure_entrance_controller.h"

#include <algorithm>

#include "game/activities/treasure_hunt/treasure_holders.h"
#include "game/activities/treasure_hunt/treasure_hunt_activity.h"
#include "game/analytics/log_manager.h"
#include "game/content/audio_manager.h"
#include "game/core/event_manager.h"
#include "game/core/event_params.h"

void TreasureEntranceController::setActivity(int id) {
    // Set before the base class gets the id, because refreshTime writes to the holder and may be
    // called from then on.
    holder = object().getOrAdd<TreasureEntranceHelper>();
    ActivityEntranceController::setActivity(id);
    listenToChangedValue();
    EventManager& events = EventManager::Instance();
    events.AddListener(EventKeys::ItemChanged, {this, &TreasureEntranceController::onRefreshToken});
    events.AddListener(EventKeys::OnExitTreasureHunt, {this, &TreasureEntranceController::refreshCount});
    refreshCount();
}

TreasureHuntActivity* TreasureEntranceController::hunt() const {
    // Null when the activity is gone or of another kind, so callers test it, again after each
    // wait.
    return dynamic_cast<TreasureHuntActivity*>(activity());
}

void TreasureEntranceController::refreshTime() {
    const ActivityBase* event = activity();
    showIcon(event && event->isOpen());
    if (event) holder->timeLabel->setText(event->getLeftTimeInStr());
}

// Hammers and symbols

void TreasureEntranceController::refreshCount() {
    if (!hunt()) return;
    // A negative rate would give clamp an upper bound below its lower one. At rate 0 the bar stays
    // empty, and the division below uses at least 1. With rate 5 and 3 symbols the fill is 0.6.
    const int rate = std::max(hunt()->getExchangeRate(), 0);
    showCount(hunt()->getTokenCount());
    _curProgress = std::clamp(hunt()->getCollectCount(), 0, rate);
    holder->progressImage->setFill(static_cast<float>(_curProgress) / static_cast<float>(std::max(rate, 1)));
    holder->progressAd->setAlpha(0);
    holder->topAd->setAlpha(0);
}

void TreasureEntranceController::showCount(int count) {
    holder->countLabel->setText(std::to_string(count));
    Object& badge = *holder->redDot;
    // exchange stores the new count and returns the old one, so going from 2 to 3 pulses and from
    // 3 to 1 doesn't.
    if (std::exchange(_lastCount, count) < count)
        Sequence(badge).append(scaleTo(badge, 1.15f, 0.15)).append(scaleTo(badge, 1, 0.15));
}

void TreasureEntranceController::onRefreshToken(const ItemChangeEventParam& change) {
    if (change.ItemType == ItemType::Treasure_Token && hunt()) showCount(hunt()->getTokenCount());
}

Flow<> TreasureEntranceController::showActivityAnim() {
    const Hold lock = UIManager::Instance().LockTouches();
    // Read before the first wait, since a newer record could change the value while the icons fly.
    const int count = activity()->getChangedValue();
    co_await seconds(0.5);
    co_await flyIcons(count);
    co_await refreshProgress(count);
    refreshCount();
    LogManager::Instance().logTreasureHuntKey(activityId, count, "collect_exchange");
}

Flow<> TreasureEntranceController::refreshProgress(int changeCount) {
    constexpr std::int64_t mostFills = 10;  // touches are locked meanwhile
    const int rate = hunt() ? hunt()->getExchangeRate() : 0;
    if (rate < 1) co_return;
    // With rate 5, 3 symbols showing and 9 gained, the total is 12: the bar fills from 3 to 5,
    // then from 0 to 5, and stops at 2. The sum is 64 bits wide so that a large gain can't
    // overflow.
    const std::int64_t total = std::int64_t{changeCount} + _curProgress;
    for (auto fills = std::min(total / rate, mostFills); fills > 0; --fills) {
        co_await fillBar(rate, rate, 1);
        AudioManager::Instance().playEffectSound(AudioNames::CollectReward);
        _curProgress = 0;
        holder->progressImage->setFill(0);
        holder->progressAd->setAlpha(0);
        holder->topAd->setAlpha(0);
        // Adds one hammer per full bar but never passes the number held, in case an item change
        // has already shown the new count.
        if (hunt() && _lastCount < hunt()->getTokenCount()) showCount(_lastCount + 1);
        co_await seconds(0.1);
    }
    co_await fillBar(static_cast<int>(total % rate), rate, 0.7f);
}

Tween TreasureEntranceController::fillBar(int symbols, int rate, float glow) {
    constexpr double progressTime = 0.5;  // of the whole bar
    // The time follows the distance still to go: from 3 to 5 of 5 takes 0.2 seconds. The rate must
    // be at least 1, which refreshProgress has checked.
    const double time = progressTime * std::max(symbols - _curProgress, 0) / rate;
    return Sequence(*this)
        .append(fillTo(*holder->progressImage, static_cast<float>(symbols) / static_cast<float>(rate), time))
        .join(fadeTo(*holder->progressAd, glow, time))
        .join(fadeTo(*holder->topAd, glow, time));
}
