#pragma once

#include "game/activities/activity_base.h"

// An event that spins, attacks and raids feed: its symbol, what each of them brings, and its sections, if it has any.
class CountingActivity : public ActivityBase {
public:
    int getCollectSymbolId() const { return _collectSymbolId; }
    bool useActivityReel() const override;
    Json getCollectPayout() const override { return _collectPayout; }
    List<Shared<CollectItem>> getCollectItems() const override { return _collectItems; }

protected:
    void readCountingRules(const Json& config);
    void takeCount(Shared<ActivityData> data);       // a new record, whose gain becomes the changed value
    Shared<CollectItem> sectionAt(int index) const;  // none when there is no such
    Items getAllRewards() const override;            // of the sections

    int _collectSymbolId = 0;
    Json _collectPayout;
    List<Shared<CollectItem>> _collectItems;
};
