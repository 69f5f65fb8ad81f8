#pragma once

#include <optional>

#include "engine/motion/flow.h"
#include "game/activities/activity_manager.h"
#include "game/activities/counting/counting_activity.h"

// What a tile of the road holds, by the numbers of the server's map.
enum class TrailMark { None = -1, Coin, Spin, Dash, BoxPre, Box, Final };

// The road race: tokens from the slot turn a wheel, which moves a runner from gift box to gift box. The server
// moves him; the scene only catches up.
class WestRushActivity : public CountingActivity {
public:
    struct WheelResult {
        int gridIndex = 0;
        bool hasDash = false;
        bool moved = false;  // the reply has told where the runner stands
        Shared<Item> trailItem;
    };

    bool isPlayable() const;  // its configuration makes a road and a wheel
    void onEntranceClicked() override;

    // The wheel
    const List<std::int32_t>& getGrids() const { return grids; }
    const List<std::int32_t>& getBetList() const { return betList; }
    int getCurrentBet();
    void setCurrentBet(int bet);
    int getSteps() const;  // the tokens that the player holds
    // None after a refusal, of which the player has been told. After a time-out their OK sends it again.
    static Flow<std::optional<WheelResult>> runWheel(ActivityRef<WestRushActivity> race, int bet);

    // The road, whose milestones are the sections
    int getMaxTrailIndex() const;
    int getTrailCount() const;
    int getTrailMax() const;  // the milestone whose box is next
    int getClaimedCount() const;
    bool isBoxDue() const;
    static bool paysSpins(const CollectItem& milestone);
    bool isMapped(int step) const;
    TrailMark getItemByStep(int step) const;
    const Json& getStageConfig() const { return stageConfig; }

    std::string getUIPrefabPath() const { return getViewPath("WestRUshUI"); }
    std::string getRewardTipPath() const { return getViewPath("WestRushRewardTip"); }
    std::string getSectionRewardPath() const { return getViewPath("WestRushSectionRewardPopup"); }
    std::string getRulePath() const { return getViewPath("WestRushRulePopup"); }

    void onInit(const Json& config) override;
    void updateActivityData(Shared<ActivityData> data) override;
    void handleReLogin() override;
    Ref<ActivityEntranceBase> createEntrance(bool fromLogin) override;
    Ref<Sprite> getRewardIcon(ItemType type, bool isBig, int itemId) const override;
    List<std::int32_t> getStageBoxList() const override { return std::vector{2, 3, 2, 3}; }

private:
    List<std::int32_t> grids;
    List<std::int32_t> betList;
    int stageLen = 0;
    Json stageConfig;
    int currentBet = 0;
};
