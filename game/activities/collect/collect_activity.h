#pragma once

#include "game/activities/counting/counting_activity.h"

// An event whose symbols are collected on the slot, in sections with a reward each. The server counts; the
// client's section runs ahead of the server's, and those between the two are won and not claimed yet.
class CollectActivity : public CountingActivity {
public:
    void onInit(const Json& config) override;
    void setActivityData(Shared<ActivityData> data) override;
    void updateActivityData(Shared<ActivityData> data) override;
    void onEntranceClicked() override;

    // Its sections. A negative index means the current one.
    Shared<CollectItem> getCurrentSectionItem() const override;
    int getCollectIndex() const { return collectRewardIndex; }
    virtual int getCollectMax(int index = -1) const;        // the symbols that fill it; 0 past the last
    virtual int getCollectLeftCount(int index = -1) const;  // those that the sections before it leave
    void addCollectIndex();

    // What is won
    bool hasSectionReward() const override;
    void showRewardPopup(std::function<void(bool isError)> callback) override;
    Flow<> onOver() override;  // offers the sections that were full
    Items getRewardItems() const;
    void logActivityCollect() const;

    // For a while each section pays a second reward.
    virtual bool isRewardsBoomOpen() const;
    virtual std::int64_t getRewardsBoomEndTime() const;
    Shared<Item> getRewardsBoomItem() const override;
    void autoShowRewardsBoomTip(Vec3 position, bool isLogin);
    void showRewardsBoomTip(Vec3 position, float closeTime) const;

private:
    int serverIndex() const;
    int firstUncovered() const;
    Shared<Item> bonusOf(int index) const;

    int autoShowTipIndex = -1;
};
