#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/math.h"
#include "game/core/event_listener.h"

class ActivityBase;
class S2C;
struct IslandMessage;
struct Item;
struct Reward;
enum class ItemType : std::int32_t;
enum class SceneType : std::int32_t;
enum class ScreenSwipeDirection : std::int32_t;

// What events carry: the publisher sets the fields, the listeners read them. event_keys.h tells which event
// carries which record.

struct ItemChangeEventParam : IEventParam {
    ::ItemType ItemType{};
    std::int32_t itemNum = 0;
    bool anim = false;
    std::function<void()> onAnimFinish;
    std::int32_t toSpin = 0;  // shields beyond the cap: whoever shows the shields adds them as spins
    std::string extraParam;
};

struct ItemFlyEventParam : IEventParam {
    ItemType itemType{};
};

struct SwipingScreenEventParam : IEventParam {
    ScreenSwipeDirection Direction{};
    Vec2 BeginPos{0};  // in pixels of the screen
};

struct SpinResultEventParam : IEventParam {
    std::string SpinResultText;
    std::int64_t coinValue = 0;
    std::int64_t coinBoomValue = 0;
};

struct OpenMenuEventParam : IEventParam {
    std::int32_t OpenStatus = 0;  // 1: starts opening, 2: starts closing, 3: has closed
};

struct GoToNextIslandEventParam : IEventParam {
    std::shared_ptr<Reward> islandMasterReward;  // may be none
};

struct ReturnToSlotEventParam : IEventParam {
    ::SceneType SceneType{};  // the scene that was left
};

struct PurchaseEventParam : IEventParam {
    std::string productId;
};

struct IslandBeAttackedParam : IEventParam {
    std::int32_t BuildingType = 0;
    std::int32_t BuildingLevel = 0;
    std::int32_t AddedStars = 0;
};

struct ReceivedRealTimeIslandMessageParam : IEventParam {
    std::shared_ptr<IslandMessage> Msg;
};

struct animParam : IEventParam {
    bool anim = false;
};

struct loginFailParam : IEventParam {
    std::string content;
    std::int32_t errorCode = 0;
};

struct loginSuccessParam : IEventParam {
    bool showPrivacy = false;
};

struct ActivityParam : IEventParam {
    ActivityBase* activity = nullptr;
    std::function<void()> onAnimFinish;
    mutable bool isTaken = false;  // by a listener that shows the value, and calls back when it has
};

struct ActivityIdParam : IEventParam {
    std::int32_t activityId = 0;
    std::int32_t activityType = 0;
};

struct refrshActivityParam : IEventParam {
    bool fromLogin = false;
};

struct adParam : IEventParam {
    std::int32_t adType = 0;
};

struct mergeErrorParam : IEventParam {
    std::int32_t errorCode = 0;
};

struct mergeSpeedUpParam : IEventParam {
    std::int32_t tileIndex = 0;
};

struct mergeUpgradeParam : IEventParam {
    std::vector<std::int32_t> upgradeTileList;
    std::vector<std::int64_t> guidList;
};

struct mergeNewEquipParam : IEventParam {
    std::int32_t itemId = 0;
    std::string equipType;
    std::int32_t index = 0;
};

struct downloadError : IEventParam {
    bool abort = false;   // the player is asked for another try
    bool resume = false;  // and wants it
};

struct joinActivityParam : IEventParam {
    std::vector<std::int32_t> activityIdList;
};

struct s2cProtoParam : IEventParam {
    std::shared_ptr<S2C> s2cProto;  // the reply that caused the event
};

struct luckyBubbleParam : IEventParam {
    std::int32_t activityId = 0;
    std::vector<std::shared_ptr<Item>> bubbleItems;
};

struct itemToActivityChangedParam : IEventParam {
    std::int32_t activityType = 0;
    std::int32_t triggerActivityId = 0;
};

struct commonParam : IEventParam {
    std::int32_t intParam = 0;
    std::string strParam;
};
