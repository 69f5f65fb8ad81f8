#pragma once

#include <optional>

#include "game/activities/activity_base.h"
#include "game/activities/remembered_board.h"

// The event in which a token knocks down one of nine targets. The server draws the reward and names it by its
// index; the client keeps at which target each was won.
class TargetShootingActivity : public ActivityBase {
public:
    static constexpr int targetCount = 9;

    void onInit(const Json& config) override;
    void onJoinActivity() override { clearSelectMap(); }
    bool showRedDot() const override { return true; }
    void onEntranceClicked() override;
    Ref<Sprite> getRewardIcon(ItemType type, bool isBig, int itemId) const override;

    // The rewards of the board
    Shared<Item> getTargetItemByIndex(int rewardIndex) const;  // none when there is no such
    bool isBigReward(int rewardIndex) const;
    std::vector<int> getUnUsedIndexArray() const;
    void updateTargetItems(Items items) { targetItems = std::move(items); }
    Items getPendingReward() const;

    // The fallen targets, each with the index of its reward
    const RememberedBoard::Places& getSelectMap();
    void setSelectIndex(int clientIndex, int rewardIndex);  // whatever the record tells
    void clearSelectMap();

private:
    Items getAllRewards() const override { return targetItems; }
    std::string storageKey() const;

    Items targetItems;
    List<int32_t> bigRewardList;
    std::optional<RememberedBoard::Places> selectIndexMap;
};
