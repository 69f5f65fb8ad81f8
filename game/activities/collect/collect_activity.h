#pragma once

#include "game/activities/activity_base.h"

// An event whose symbols are collected on the slot, in sections with a reward each.
class CollectActivity : public ActivityBase {
public:
    // A negative index means the current section.
    virtual int getCollectMax(int index = -1) const;        // the symbols that fill it
    virtual int getCollectLeftCount(int index = -1) const;  // those that the sections before it leave
    void addCollectIndex() { ++collectRewardIndex; }

    // For a while each section pays a second reward.
    virtual bool isRewardsBoomOpen() const;
    virtual std::int64_t getRewardsBoomEndTime() const;
    void autoShowRewardsBoomTip(Vec3 position, bool isLogin);
    void showRewardsBoomTip(Vec3 position, float closeTime);
};

// Lists the rewards of all sections.
class CollectActivityRewardDetailController {
public:
    static void createAndPopup(const CollectActivity& activity,
                               const Map<int32_t, Shared<Item>>& boomItems = {});
};
