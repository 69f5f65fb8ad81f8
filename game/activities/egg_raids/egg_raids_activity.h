#pragma once

#include "game/activities/activity_base.h"
#include "game/data/records/egg_group.h"

// The event in which raids turn up eggs of five kinds, and sets of them are traded for rewards.
class EggRaidsActivity : public ActivityBase {
public:
    static constexpr int kinds = 5;  // of eggs, and so many groups; both count from 1

    void onInit(const Json& config) override;
    Ref<ActivityEntranceBase> createEntrance(bool fromLogin) override;
    bool showRedDot() const override { return true; }
    void onEntranceClicked() override;
    Ref<Sprite> getRewardIcon(ItemType type, bool isBig, int itemId) const override;

    int getEggCount(int kind) const;
    std::string getCurEggs() const;  // "2,0,5,0,1,"

    Shared<EggGroup> getGroup(int groupId) const;  // none when there is no such
    int getExchangeCount(int groupId) const;
    int getLimitCount(int groupId) const;
    bool canExchange(int groupId) const;

    // The eggs of the last raid, which have yet to fly into the icon.
    void setChangedValue(int kind, int count);
    int getGetEggGroup() const { return _getEggGroup; }
    void takeOver(const ActivityBase& old) override;

private:
    Items getAllRewards() const override;

    Map<int32_t, Shared<EggGroup>> _eggExchange;
    int _getEggGroup = 0;
};
