#pragma once

#include <optional>

#include "game/activities/counting/counting_activity.h"
#include "game/activities/remembered_board.h"

// The event in which symbols become hammers and hammers break jars, room after room. The server decides what a
// jar holds; the client keeps how the jars look and which are broken.
class TreasureHuntActivity : public CountingActivity {
public:
    static TreasureHuntActivity* getTreasureHuntActivity();         // the open one
    static TreasureHuntActivity* getTreasureHuntPendingActivity();  // the first whose bag isn't claimed

    void onInit(const Json& config) override;
    void updateActivityConfig(const Json& config) override;  // each level brings its own
    void updateActivityData(Shared<ActivityData> data) override;

    Ref<ActivityEntranceBase> createEntrance(bool fromLogin) override;
    bool showRedDot() const override { return true; }
    void onEntranceClicked() override;
    void showMainUI(Callback callback = {});
    void claimPendingRewards(Callback callback) const;  // in their popup; calls back when that is gone

    Ref<Sprite> getRewardIcon(ItemType type, bool isBig, int itemId) const override;

    int getRewardCount() const { return rewardCount; }  // the jars of this level
    int getLevelCount() const { return levelCount; }
    int getExchangeRate() const { return exchangeRate; }  // symbols for a hammer
    const Items& getCurRewards() const { return curRewards; }
    const Items& getFinalRewards() const { return finalRewards; }

    int getTreasureLevel() const;  // from 0
    int getTokenCount() const;
    int getCollectCount() const;
    Items getPendingRewards() const;
    bool hasPendingReward() const { return !getPendingRewards().empty(); }

    // The look of each jar, 1 to 5; below 0 once it is broken.
    const RememberedBoard::Places& getCurJarInfo();
    void updateJarInfo(int jarIndex);  // it is broken
    void clearJarInfo();               // for the next level

private:
    Items getAllRewards() const override;
    void generateJarInfo();
    void checkServerData();
    std::string storageKey() const;

    int levelCount = 0, rewardCount = 0, exchangeRate = 0;
    Items finalRewards, curRewards;
    std::optional<RememberedBoard::Places> jarInfoDic;
};
