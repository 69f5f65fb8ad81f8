/*
 * Turns spins, attacks and raids into a count, and pays for sections that the count has filled.
 * Each hook gets a payout from the row's "collectPayout" and hands it with the bet to earn, which
 * calls gain of the derived event. That event keeps the count and says through isSectionFull and
 * takeSection when a section is due and what it holds. describe shows the client the needs and
 * rewards that sections works out.
 */
#include "server/routes/events/counting/counting_event.h"

#include "game/core/saturate.h"
#include "game/data/records/collect_payout.h"
#include "game/net/net_error_code.h"

void CountingEvent::onSpin(const SpinOutcome& spin, Json&) {
    const CollectPayout payout(config("collectPayout"));
    const int32_t ofLine = payout.ofLine(spin.symbols, as<int32_t>(config("collectSymbolId")));
    // Symbols on the line and a win of spins add up before the bet multiplies them.
    earn(saturatedSum(ofLine, spin.won == ItemType::Spins ? payout.freeSpins : 0), spin.bet);
}

void CountingEvent::onAttack(const AttackOutcome& attack, Json&) {
    earn(CollectPayout(config("collectPayout")).ofAttack(attack.hit), attack.bet);
}

void CountingEvent::onRaid(const RaidOutcome& raid, Json&) {
    earn(CollectPayout(config("collectPayout")).ofRaid(raid.perfect), raid.bet);
}

void CountingEvent::earn(int32_t payout, int64_t bet) {
    // The product is made in 64 bits and then capped, as it may not fit the 32 that gain takes.
    if (payout > 0 && bet > 0) gain(static_cast<int32_t>(std::min<int64_t>(payout * bet, INT32_MAX)));
}

int32_t CountingEvent::grown(int32_t need) const {
    constexpr int32_t islandsAStep = 5;
    // The factor goes up by one every five islands: after a join on island 12 it is 1 + 12 / 5 =
    // 3, so a need of 40 becomes 120.
    return std::max(1, saturatedProduct(need, 1 + record().islandId / islandsAStep));
}

List<Shared<CollectItem>> CountingEvent::sections() const {
    auto all = CollectItem::ParseList(member(config("collectReward"), "rewardsData"));
    for (const Shared<CollectItem>& section : all) {
        section->collectCount = grown(section->collectCount);
        for (const Shared<Item>& item : section->items)
            if (item->itemType == ItemType::Coin)
                item->itemCount = saturatedProduct(item->itemCount, run().unitPrice);
    }
    return all;
}

Json CountingEvent::claimSection() {
    if (!isSectionFull())
        return refuseClaim(NetErrorCode::ActivityError::COLLECT_COUNT_NOT_ENOUGH, player(), this);
    return pay(takeSection());
}

Items CountingEvent::takeUnclaimed() {
    Items unclaimed;
    // Ends only because takeSection moves the record on; an override that doesn't would loop
    // forever.
    while (isSectionFull()) {
        const Items section = takeSection();
        unclaimed.insert(unclaimed.end(), section.begin(), section.end());
    }
    return unclaimed;
}

Json CountingEvent::pay(const Items& won) {
    // Given first, so that the coins and spins in the answer are the new totals.
    const Items items = realm().give(player(), won);
    return {{"activityInfo", tell()},
            {"items", writeValue(items)},
            {"coins", player().coins},
            {"spins", player().spins}};
}

void CountingEvent::describe(Json& entry) {
    if (!member(config("collectReward"), "rewardsData").is_array()) return;
    constexpr std::array names{"item", "item2", "item3"};
    Json& list = entry["collectReward"]["rewardsData"];
    for (const Shared<CollectItem>& section : sections()) {
        Json& node = list[section->rewardIndex];
        if (!node.is_object()) node = Json::object();
        node["collectCount"] = section->collectCount;
        for (std::size_t i = 0; i < names.size(); ++i) {
            // A section with fewer items than names must lose the keys left over from the row, or
            // the client would show rewards that aren't paid.
            if (i < section->items.size()) node[names[i]] = section->items[i]->ToJson();
            else node.erase(names[i]);
        }
    }
}
