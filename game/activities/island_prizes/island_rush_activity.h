#pragma once

#include <optional>
#include <vector>

#include "game/activities/activity_base.h"

// A few islands have a prize for those who reach them while it is open.
class IslandRushActivity : public ActivityBase {
public:
    static constexpr std::size_t mostIslands = 4;
    static IslandRushActivity* getIslandRushActivity();  // an open one

    const std::vector<int>& getIslandIdList() const { return islandIdList; }  // rising
    Items getIslandRushReward(std::size_t index) const;
    int getRewardIslandId() const;                    // the last whose prize was claimed
    std::size_t countUpTo(int islandId) const;        // how many of its islands that is
    std::optional<std::size_t> indexToClaim() const;  // of the highest island reached, while its prize waits

    void firstShowPop(std::function<void(bool)> callback) const;  // calls back when the track has closed

    void onInit(const Json& config) override;
    void onJoinActivity() override;
    void updateActivityConfig(const Json& config) override;
    bool hasSectionReward() const override { return indexToClaim().has_value(); }
    void showRewardPopup(std::function<void(bool)> callback) override;
    void onEntranceClicked() override;
    bool showRedDot() const override { return true; }

private:
    void setIslandRushReward(const Json& config);
    Items getAllRewards() const override;

    std::vector<int> islandIdList;
    std::vector<Items> islandRushRewardList;
    mutable Items
        neededContent;  // the prizes as they were when first asked for: later ones load in their cells
};
