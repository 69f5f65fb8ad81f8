#pragma once

#include "game/data/records/collect_item.h"
#include "server/routes/events/event.h"

// An event that spins, attacks and raids feed, by the "collectSymbolId" and the "collectPayout" of its row.
class CountingEvent : public ServerEvent {
public:
    void onSpin(const SpinOutcome& spin, Json& reply) override;
    void onAttack(const AttackOutcome& attack, Json& reply) override;
    void onRaid(const RaidOutcome& raid, Json& reply) override;
    void describe(Json& entry) override;  // the sections, if the row has any
    Json claimSection() override;
    Items takeUnclaimed() override;

protected:
    virtual void gain(int32_t count) = 0;  // payout times bet, above 0

    // For an event that pays section after section
    virtual bool isSectionFull() const { return false; }
    virtual Items takeSection() { return {}; }  // what the full one holds; the record moves on to the next

    // Players of later islands bet more, so a need of the row grows with the island of the join. At least 1.
    int32_t grown(int32_t need) const;

    // The row's "collectReward"."rewardsData" for this player: needs grown, coins at the island's prices.
    virtual List<Shared<CollectItem>> sections() const;
    Json pay(const Items& won);  // and the answer to their claim, once the record has moved on

private:
    void earn(int32_t payout, int64_t bet);
};
