#pragma once

#include <optional>

#include "game/activities/activity_manager.h"
#include "game/activities/island_prizes/island_rush_activity.h"
#include "game/rewards/popups/reward_grid_popup.h"

struct IslandRushCellHelper;
struct IslandRushIntroduceHelper;

// The track of the island rush. When a prize waits, the flag climbs to its island and the prize is offered; until
// that is over the track can't be closed.
class IslandRushIntroduceController : public UIPopupBase {
public:
    void Open(const IslandRushActivity& rush);

private:
    void refreshProgress(const IslandRushActivity& rush);
    void refreshReward(const IslandRushActivity& rush);
    void showReached(std::size_t slot, bool reached);
    float cursorHeight(std::size_t islands) const;
    Flow<> offerPrizes();
    Flow<> climb(std::size_t slot);

    Ref<IslandRushIntroduceHelper> view;
    ActivityRef<IslandRushActivity> _activity;
};

// The prize of one island on the track. It stands on the node of its view holder.
class IslandRushCellController : public Component {
public:
    void setCellData(const IslandRushActivity& rush, std::size_t index);
    void showFinishAnim();

private:
    IslandRushCellHelper& view() const;
};

// Offers the prize of an island, and claims it.
class IslandRushRewardController : public RewardGridPopup {
public:
    // The answer comes when the popup is gone: whether the prize was paid.
    static Later<bool> createAndPopup(const Items& items, const IslandRushActivity& rush, UIPopupBase& track);
    void Open(const Items& items, const IslandRushActivity& rush, UIPopupBase& track, Later<bool> outcome);

private:
    Ask claim() override {
        return [event = _activity, name = _reason] { return claimPrize(event, name); };
    }
    static Flow<Claim> claimPrize(ActivityRef<IslandRushActivity> rush, std::string name);
    void rewardAnimOver(const Items& items) override;
    Flow<> playVoyage();

    ActivityRef<IslandRushActivity> _activity;
    Ref<UIPopupBase> _controller;
    bool paid = false;
};
