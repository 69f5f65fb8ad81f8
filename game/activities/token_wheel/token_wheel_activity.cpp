/*
 * Keeps the token wheel's prizes and level count as the configuration gives them, reads the
 * player's progress from activityData and opens the wheel's screens. While there is no record,
 * those readers answer 0 or false. With no open event the entrance builds a temporary activity
 * from the game's own configuration and shows its prizes on a locked wheel. A login check collects
 * the events with pending prizes and opens the claim popup for one after another.
 */
#include "game/activities/token_wheel/token_wheel_activity.h"

#include <fmt/format.h>

#include <algorithm>

#include "game/activities/activity_screens.h"
#include "game/activities/token_wheel/token_wheel_reward_controller.h"
#include "game/activities/token_wheel/token_wheel_scene_controller.h"
#include "game/activities/token_wheel/token_wheel_tips.h"
#include "game/data/config_manager.h"
#include "game/data/records/activity_data.h"
#include "game/data/records/activity_type.h"
#include "game/flow/popup_order.h"
#include "game/ui/when_closed.h"

static const ActivityClass<TokenWheelActivity> tokenWheelClass{ActivityType::TOKEN_WHEEL};

static std::vector<ActivityRef<>> eventsWithPendingPrizes() {
    // Gathered as references before the first popup opens, because a claim hands new activities to
    // the manager while the caller is still waiting between two events.
    std::vector<ActivityRef<>> events;
    for (const auto& [id, event] : ActivityManager::Instance().getActivityMap()) {
        const int type = event->getActivityType();
        if ((type == ActivityType::TOKEN_WHEEL || type == ActivityType::TARGET_SHOOTING) &&
            event->isJoinActivity() && !event->getActivityData()->pendingRewards.empty())
            events.emplace_back(*event);
    }
    return events;
}

// The target shooting's bag is claimed alike.
Flow<Then> checkTokenWheelReward(CheckRun&) {
    for (const ActivityRef<> event : eventsWithPendingPrizes())
        if (event && event->isJoinActivity())
            co_await closed(UIManager::Instance().Open<TokenWheelRewardController>(
                event.id(), event->getActivityData()->pendingRewards, nullptr,
                TokenWheelActivity::claimReasonOf(*event.get())));
    co_return Then::GoOn;
}
static const PopupCheck tokenWheelAtLogin{LoginCheck::TokenWheelReward, checkTokenWheelReward};

TokenWheelActivity* TokenWheelActivity::getTokenWheelActivity() {
    return ActivityManager::getOpen<TokenWheelActivity>(ActivityType::TOKEN_WHEEL);
}

// The wheel as the game's own configuration has it; none when this player can't be shown that.
static Shared<TokenWheelActivity> previewOfWheel() {
    const Json& config = ConfigManager::Instance().getConfigByName("token_wheel_client");
    if (config.is_null()) return nullptr;
    const auto preview = std::make_shared<TokenWheelActivity>();
    preview->onInit(config);
    return preview->isMeetVersion() && preview->reachIsland() && preview->isResExist() ? preview : nullptr;
}

bool TokenWheelActivity::hasWheelToShow() { return getTokenWheelActivity() || previewOfWheel(); }

void TokenWheelActivity::openOrPreview() {
    if (TokenWheelActivity* wheel = getTokenWheelActivity()) wheel->onEntranceClicked();
    else if (const auto preview = previewOfWheel())
        openActivityScreen<TokenWheelLockSceneController>(preview->getViewPath("WheelUI"),
                                                          preview->getWheelItems());
}

void TokenWheelActivity::onInit(const Json& config) {
    ActivityBase::onInit(config);
    _levelCount = as<int>(member(config, "levelCount"));
    // Without this a second onInit would append its slots behind the old ones.
    _wheelItems.clear();
    // A slot keeps the first of its items, and an empty one becomes a null, so that a position in
    // the list remains the slot's number.
    for (const Items& slot : as<List<Items>>(member(config, "rewards")))
        _wheelItems.push_back(slot.empty() ? nullptr : slot[0]);
}

void TokenWheelActivity::onEntranceClicked() {
    if (checkAppVersion()) openTokenWheelScene();
}

Ref<Sprite> TokenWheelActivity::getRewardIcon(ItemType type, bool isBig, int) const {
    if (type != ItemType::Token || !isOpen()) return nullptr;
    return getSpriteByName(activityName + (isBig ? "_icon_big" : "_icon"));
}

void TokenWheelActivity::openTokenWheelScene(Callback callback) {
    const auto scene = openActivityScreen<TokenWheelSceneController>(getViewPath("WheelUI"), *this);
    whenClosed(scene, std::move(callback));
}

void TokenWheelActivity::showTipPop() const {
    openActivityScreen<TokenWheelTipPopController>(getViewPath("TipPopup"));
}

Shared<Item> TokenWheelActivity::getWheelItemByIndex(int index) const {
    // Index 12 gives none even if more prizes are configured, and so does an index past a shorter
    // list. Together with the null of an empty slot, callers have a single case to test.
    return index >= 0 && index < gridCount && index < std::ssize(_wheelItems) ? _wheelItems[index] : nullptr;
}

int TokenWheelActivity::getLastIndex() const { return activityData ? activityData->lastIndex : 0; }

int TokenWheelActivity::getActivitySpinCount() const { return activityData ? activityData->totalCount : 0; }

bool TokenWheelActivity::indexUsed(int index) const {
    return activityData && std::ranges::count(activityData->usedIndexArray, index) > 0;
}

int TokenWheelActivity::getTokenLevel() const { return activityData ? activityData->level : 0; }

std::string TokenWheelActivity::claimReasonOf(const ActivityBase& event) {
    // An event named "wheel" with the id 7 gives "wheel:7".
    return fmt::format("{}:{}", event.getActivityName(), event.getActivityId());
}
