#pragma once

#include <string>

#include "engine/assets/assets.h"
#include "engine/base/json.h"
#include "game/data/records/item_type.h"
#include "game/data/records/record.h"

struct ActivityData;

// One timed event: when it is open, for whom, and which content it needs.
class ActivityBase {
public:
    virtual ~ActivityBase() = default;
    virtual void onInit(const Json& config);

    int getActivityId() const { return activityId; }
    const std::string& getActivityName() const { return activityName; }
    int getActivityType() const { return activityType; }
    const Shared<ActivityData>& getActivityData() const { return activityData; }
    virtual void setActivityData(Shared<ActivityData> data) { activityData = std::move(data); }

    virtual bool isOpen() const;
    bool reachIsland() const;    // the player's island is one of those that have it
    bool isMeetVersion() const;  // this version of the app knows it

    virtual std::string getResPath() const;
    virtual std::string getDownloadGroup() const { return "Activity"; }
    virtual List<Str> getBoxItemPaths() const { return nullptr; }
    virtual List<Str> getItemToActivityPaths() const { return nullptr; }
    virtual List<Str> getCardPaths() const { return nullptr; }

    // Its own picture of the token that it gives out; none for every other item.
    virtual Ref<Sprite> getRewardIcon(ItemType, bool /*isBig*/, int /*itemId*/) const { return nullptr; }

protected:
    int activityId = 0;
    std::string activityName;
    int activityType = 0;
    int openIsland = 0;
    int endIsland = 99999;
    int openAppVersion = 0;
    Shared<ActivityData> activityData;
};
