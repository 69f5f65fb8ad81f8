/*
 * Holds a treasure hunt's rules, the player's record and the looks of its jars. The looks are
 * random and remembered on the device, while the record tells which jars are used; a look's sign
 * joins the two, negative meaning broken. Each new record is compared with the last to find the
 * gain that the entrance animates. A check at login has rewards still pending claimed before the
 * login goes on.
 */
#include "game/activities/treasure_hunt/treasure_hunt_activity.h"

#include <fmt/format.h>

#include <algorithm>

#include "game/activities/treasure_hunt/treasure_entrance_controller.h"
#include "game/activities/treasure_hunt/treasure_main_controller.h"
#include "game/activities/treasure_hunt/treasure_popups.h"
#include "game/core/util.h"
#include "game/data/local_storage.h"
#include "game/data/records/activity_data.h"
#include "game/data/records/activity_type.h"
#include "game/flow/popup_order.h"
#include "game/ui/when_closed.h"

static const ActivityClass<TreasureHuntActivity> treasureHuntClass{ActivityType::Treasure_Hunt};

Flow<Then> checkTreasureReward(CheckRun&) {
    if (const auto* hunt = TreasureHuntActivity::getTreasureHuntPendingActivity()) {
        // The callback and this flow share the value, so the wait ends only when the reward popup
        // reports back. Without it the next login check would start at once.
        const Later<bool> claimed;
        hunt->claimPendingRewards([claimed] { claimed.set(true); });
        co_await claimed;
    }
    co_return Then::GoOn;
}
static const PopupCheck treasureAtLogin{LoginCheck::TreasureReward, checkTreasureReward};

TreasureHuntActivity* TreasureHuntActivity::getTreasureHuntActivity() {
    return ActivityManager::getOpen<TreasureHuntActivity>(ActivityType::Treasure_Hunt);
}

// Searches all hunts, not just the open one, since a reward can still be pending after its hunt
// has ended. Only the first match is returned.
TreasureHuntActivity* TreasureHuntActivity::getTreasureHuntPendingActivity() {
    for (TreasureHuntActivity* hunt : ActivityManager::getAll<TreasureHuntActivity>())
        if (hunt->hasPendingReward()) return hunt;
    return nullptr;
}

void TreasureHuntActivity::onInit(const Json& config) {
    ActivityBase::onInit(config);
    updateActivityConfig(config);
}

void TreasureHuntActivity::updateActivityConfig(const Json& config) {
    constexpr int mostJars = 100;
    readCountingRules(config);
    Keys key{Source(config)};
    key("exchangeRate", exchangeRate)("levelCount", levelCount)("rewardCount", rewardCount);
    key("grandReward", finalRewards)("bigReward", curRewards);
    // Bounds the number of jars that generateJarInfo creates, and keeps a negative count from ever
    // being compared with the size of the board.
    rewardCount = std::clamp(rewardCount, 0, mostJars);
    levelCount = std::max(levelCount, 0);
}

// The two counts together grow only by hammers that were made of symbols.
void TreasureHuntActivity::updateActivityData(Shared<ActivityData> data) {
    // Expresses a record in symbols. At rate 10, 2 tokens, a total of 5 and 4 symbols make 74; 3
    // tokens, the same total and 1 symbol make 81, a gain of 7. A hammer that moves from
    // tokenCount to totalCount changes nothing. Doubles keep the product from overflowing.
    const auto symbols = [this](const ActivityData& record) {
        return (static_cast<double>(record.tokenCount) + record.totalCount) * exchangeRate +
               record.collectCount;
    };
    // Has to run before the old record is replaced. A first record has nothing to compare with and
    // leaves changedValue alone. The clamp keeps the cast to int within range.
    if (data && activityData)
        changedValue = static_cast<int>(std::clamp(symbols(*data) - symbols(*activityData), -1e9, 1e9));
    activityData = std::move(data);
}

// What it shows

Ref<ActivityEntranceBase> TreasureHuntActivity::createEntrance(bool fromLogin) {
    return ActivityEntranceController::create<TreasureEntranceController>(*this, fromLogin);
}

void TreasureHuntActivity::onEntranceClicked() {
    if (checkAppVersion()) showMainUI();
}

void TreasureHuntActivity::showMainUI(Callback callback) {
    whenClosed(TreasureMainController::createAndPopup(*this), std::move(callback));
}

void TreasureHuntActivity::claimPendingRewards(Callback callback) const {
    TreasureHuntRewardController::createAndPopup(activityId, getPendingRewards(), std::move(callback),
                                                 fmt::format("{}:{}", activityName, activityId));
}

Ref<Sprite> TreasureHuntActivity::getRewardIcon(ItemType type, bool isBig, int) const {
    // Answers only for this hunt's own token and only while the hunt is open; otherwise there is
    // no icon.
    if (type != ItemType::Treasure_Token || !isOpen()) return nullptr;
    return getSpriteByName(isBig ? "treasure_hunt_token_big" : "treasure_hunt_token");
}

Items TreasureHuntActivity::getAllRewards() const { return finalRewards; }

int TreasureHuntActivity::getTreasureLevel() const {
    // Levels count from 0, so with 5 levels a recorded 5 is shown as 4. Without a record or any
    // levels the result is 0.
    return activityData ? std::clamp(activityData->level, 0, std::max(levelCount - 1, 0)) : 0;
}
int TreasureHuntActivity::getTokenCount() const { return activityData ? activityData->tokenCount : 0; }
int TreasureHuntActivity::getCollectCount() const { return activityData ? activityData->collectCount : 0; }
Items TreasureHuntActivity::getPendingRewards() const {
    return activityData ? activityData->pendingRewards : nullptr;
}

// The jars

const RememberedBoard::Places& TreasureHuntActivity::getCurJarInfo() {
    // Storage is read once; later calls work on the copy in memory.
    if (!jarInfoDic) jarInfoDic = RememberedBoard::read(storageKey(), rewardCount);
    const auto isLook = [](const auto& jar) {
        return jar.second != 0 && jar.second >= -5 && jar.second <= 5;
    };
    // A board of the wrong size or with a look outside 1 to 5, of either sign, is replaced as a
    // whole. The broken marks lost with it are restored from the record by checkServerData, so
    // that has to follow.
    if (std::ssize(*jarInfoDic) != rewardCount || !std::ranges::all_of(*jarInfoDic, isLook))
        generateJarInfo();
    checkServerData();
    RememberedBoard::write(storageKey(), *jarInfoDic);
    return *jarInfoDic;
}

void TreasureHuntActivity::generateJarInfo() {
    jarInfoDic.emplace();
    // Each draw is given the look before it, so that neighbouring jars differ. The first gets 0,
    // which is no jar's look.
    for (int jar = 0, look = 0; jar < rewardCount; ++jar)
        (*jarInfoDic)[jar] = look = Util::getRandomNumNoRepeating(1, 6, look);
}

void TreasureHuntActivity::checkServerData() {
    const List<int32_t> used = activityData ? activityData->usedIndexArray : nullptr;
    // Equal counts are taken as agreement and leave the board as it is. Otherwise the record
    // decides: with jars 0 and 2 used, looks 3, 4, -1 become -3, 4, -1. Taking the absolute value
    // first also makes a jar whole again if the record doesn't list it.
    const auto broken = std::ranges::count_if(*jarInfoDic, [](auto& jar) { return jar.second < 0; });
    if (broken == std::ssize(used)) return;
    for (auto& [jar, look] : *jarInfoDic)
        look = std::ranges::count(used, jar) > 0 ? -std::abs(look) : std::abs(look);
}

// Whatever the record tells: a reconnect may have brought the one that counts this jar.
void TreasureHuntActivity::updateJarInfo(int jarIndex) {
    if (!jarInfoDic) jarInfoDic = RememberedBoard::read(storageKey(), rewardCount);
    // Negating the absolute value lets a repeated call leave a broken jar broken. An index that
    // isn't on the board is ignored.
    if (const auto jar = jarInfoDic->find(jarIndex); jar != jarInfoDic->end())
        jar->second = -std::abs(jar->second);
    RememberedBoard::write(storageKey(), *jarInfoDic);
}

void TreasureHuntActivity::clearJarInfo() {
    // Both copies have to go: if the stored one stayed, getCurJarInfo would load the old board
    // again.
    jarInfoDic.reset();
    LocalStorage::DeleteKey(storageKey());
}

std::string TreasureHuntActivity::storageKey() const {
    // The id keeps the boards of different hunts apart, so that a new one doesn't inherit old
    // jars.
    return fmt::format("{}_{}", activityName, activityId);
}
