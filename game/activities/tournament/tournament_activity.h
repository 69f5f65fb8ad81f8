#pragma once

#include <vector>

#include "game/activities/counting/counting_activity.h"

class TournamentProgressController;

// A race for points among the players of one group: sections with a gift each on the way, and a prize for the
// rank at the end. All counts and ranks are the server's.
class TournamentActivity : public CountingActivity {
public:
    void onInit(const Json& config) override;
    void updateActivityConfig(const Json& config) override;
    void updateActivityData(Shared<ActivityData> data) override;
    void takeOver(const ActivityBase& old) override;

    // Points
    const ActivityData& standing() const;  // the player's record; an unranked one until they have joined
    bool isFirstInRank() const { return firstInRank; }
    void clearChangedValue() override;

    // Sections
    List<std::int32_t> getStageBoxList() const override { return _stageBox; }
    Shared<CollectItem> getCurrentSectionItem() const override;
    bool hasSectionReward() const override;
    void showRewardPopup(std::function<void(bool isError)> callback) override;
    void showTournamentRewardPopup(std::function<void(bool isError)> callback, Vec3 worldPos);

    // Ranks, from 0
    int getRankMinCollect() const { return _rankMinCollect; }
    const std::vector<Items>& getTournamentRewardItems() const { return _rankRewardList; }
    const Items& getTournamentNormalReward() const { return _rankNormalReward; }
    bool hasRankReward(int rank) const { return rank >= 0 && rank < std::ssize(_rankRewardList); }
    Flow<> onOver() override;  // the last ranking, then the prize

    // Its views
    Ref<ActivityEntranceBase> createEntrance(bool fromLogin) override;
    void onEntranceClicked() override;
    void showDescription(Vec3 worldPos) const;
    Ref<TournamentProgressController> createTournamentProgress(bool isBig) const;

protected:
    Items getAllRewards() const override;

private:
    int _rankMinCollect = 5;
    std::vector<Items> _rankRewardList;
    Items _rankNormalReward;
    List<std::int32_t> _stageBox;
    bool firstInRank = false;
};
