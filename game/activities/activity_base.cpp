#include "game/activities/activity_base.h"

#include "game/content/res_util.h"
#include "game/core/constants.h"
#include "game/data/profile_manager.h"
#include "game/data/records/activity_data.h"

void ActivityBase::onInit(const Json& config) {
    activityId = as<int>(member(config, "activityId"));
    activityName = as<Str>(member(config, "activityName"));
    activityType = as<int>(member(config, "activityType"));
    for (const Json& condition : as<List<Json>>(member(member(config, "openCondition"), "conditions"))) {
        const Str type = as<Str>(member(condition, "conditionType"));
        const Json& param = member(condition, "conditionParam");
        if (type == "appVersion") openAppVersion = as<int>(param);
        if (type == "islandRange") {
            openIsland = as<int>(element(param, 0));
            endIsland = as<int>(element(param, 1)) < 0 ? 99999 : as<int>(element(param, 1));
        }
    }
}

bool ActivityBase::isOpen() const { return activityData && activityData->isOpen; }

bool ActivityBase::reachIsland() const {
    const int island = KProfileManager::Instance().IslandId();
    return island >= openIsland && (!activityData || island <= endIsland);
}

bool ActivityBase::isMeetVersion() const { return openAppVersion <= Constants::AppVersion; }

std::string ActivityBase::getResPath() const { return ResUtil::ContentPath("Activity/", activityName); }
