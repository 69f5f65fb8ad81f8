/*
 * Decides whether the player may be asked for a like or a rating now, and books it in the same
 * call: the day in local storage, the flag in CheckManager. Call it only when the question will
 * follow, since the same favour gets false for the rest of that day.
 */
#include "game/flow/favours.h"

#include "game/app/game_manager.h"
#include "game/core/time_util.h"
#include "game/data/local_storage.h"
#include "game/data/profile_manager.h"
#include "game/flow/check_manager.h"
#include "game/slot/slot_manager.h"
#include "game/slot/spin_layer.h"

bool takesTurnToAsk(Favour favour) {
    CheckManager& checks = CheckManager::Instance();
    const bool isLike = favour == Favour::Like;
    const auto slot = GameManager::Instance().slotManager;
    if (slot && slot->spinController && slot->spinController->isAutoSpin()) return false;
    // It is the other favour's flag that counts: once Like has been granted, Rate is refused,
    // while Like itself is held back by its day.
    if (isLike ? checks._isPopedRatedUs : checks._isPopedLikedUs) return false;

    const std::string_view lastDay = isLike ? "popLikeTime" : "popRateTime";
    const int today = TimeUtil::getDayByTs(TimeUtil::getTimeStamp());
    if (KProfileManager::Instance().IslandId() <= 1 || LocalStorage::GetInt(lastDay) == today) return false;

    LocalStorage::SetInt(lastDay, today);
    (isLike ? checks._isPopedLikedUs : checks._isPopedRatedUs) = true;
    return true;
}
