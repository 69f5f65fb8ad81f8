#pragma once

#include <map>
#include <memory>
#include <string>

#include "game/activities/activity_base.h"
#include "game/core/singleton.h"

struct Reward;

// Holds the timed events that run.
class ActivityManager : public Singleton<ActivityManager> {
public:
    static std::unique_ptr<ActivityBase> createActivity(
        const Json& config);  // of the class that its type asks for

    void joinActivity() {}  // those that are open for the player; the server's calendar is not read yet

    std::map<int, std::unique_ptr<ActivityBase>>& getActivityMap() { return activityMap; }
    ActivityBase* getActivity(int activityId) const;
    ActivityBase* getActivityByType(int activityType) const;  // an open one
    ActivityBase* getCurrentCollectActivity()
        const;  // of the open ones that collect symbols, the first to start
    ActivityBase* getCurrentTournamentActivity() const;

    Ref<Sprite> getRewardIcon(ItemType type, bool isBig,
                              int itemId) const;  // of the event whose token that is

    // What an item that grants an event shows
    const Json& getItemToActivityConfig(int itemId) const {
        return member(itemToActivityAllCfg, std::to_string(itemId));
    }
    static std::string getItemToActivityBannerName(const Json& config);
    Ref<Sprite> getItemToActivitySprite(int itemId,
                                        std::string_view spriteKey) const;  // none until downloaded
    std::string getItemToActivityDes(int itemId) const;                     // how long its event lasts
    Json itemToActivityAllCfg;

    // Given when an island is finished and its content must be there by then.
    const Shared<Reward>& getLevelUpDownloadReward() const { return levelUpReward; }
    void setLevelUpDownloadReward(Shared<Reward> reward) { levelUpReward = std::move(reward); }

private:
    std::map<int, std::unique_ptr<ActivityBase>> activityMap;
    Shared<Reward> levelUpReward;
};
