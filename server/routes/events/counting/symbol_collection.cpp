/*
 * Counts gained symbols against a row of sections that fill in order, and pays the filled ones
 * when the player claims. Gains only add to the record's collectCount; firstUncovered works out
 * from that count and the starting index how far it reaches, and the checks, claims and boom
 * bonuses all build on its answer. A claim pays up to that section, takes off what the paid ones
 * needed and begins the next. Sections filled during the boom are noted in the run's state, from
 * which the record's schedule is rebuilt.
 */
#include <algorithm>

#include "game/core/saturate.h"
#include "game/net/net_error_code.h"
#include "server/routes/events/counting/counting_event.h"

namespace {

// Symbols fill one section after the other. The record counts from the start of the first unclaimed one.
struct SymbolCollection : CountingEvent {
    // A section's "tokens" name events: those that run beside this one get their token behind its rewards.
    List<Shared<CollectItem>> sections() const override {
        // Asks for the moment the run started, not for now, so the added tokens don't depend on
        // when the sections are read.
        const auto beside = Calendar::between(realm(), record().startTime, record().startTime);
        const auto all = CountingEvent::sections();
        // The tokens go into the very objects that the base returned, so it has to make new ones
        // at each call, or they would pile up.
        for (const Shared<CollectItem>& section : all) {
            const Json& node = element(member(config("collectReward"), "rewardsData"), section->rewardIndex);
            for (const Showing& showing : beside)
                if (const auto token = Item::Parse(member(member(node, "tokens"), showing.row->name)))
                    section->items.push_back(token);
        }
        return all;
    }

    int32_t firstUncovered() const {
        const auto all = sections();
        // With index 2, count 25 and needs of 10, 10 and 20 from there on, 25 falls to 15 and 5,
        // and the answer is 4. When everything is covered it is the number of sections, which is
        // no valid index.
        int32_t index = record().collectRewardIndex;
        for (int32_t left = record().collectCount;
             index < std::ssize(all) && left >= all[index]->collectCount; ++index)
            left -= all[index]->collectCount;
        return index;
    }
    bool owes() const override { return firstUncovered() > record().collectRewardIndex; }

    void onJoin() override {
        record().collectionSymbolId = as<int32_t>(config("collectSymbolId"));
        beginSection(0);
    }

    // A record whose count has reached its need reads as one with a reward due, so the last keeps a need.
    void beginSection(int32_t index) {
        const auto all = sections();
        const bool isLeft = index < std::ssize(all);
        record().collectRewardIndex = index;
        record().collectMax = isLeft ? all[index]->collectCount : 1;
        if (!isLeft) record().collectCount = 0;
        // A claim after the end has just paid all that was covered, and an ended run can't go on
        // to fill the next section.
        if (!isLeft || run().ended) close();
        refresh();
    }

    void gain(int32_t count) override {
        // Taken before the count changes, since the difference is what this gain fills: from 1 to
        // 3 it notes sections 1 and 2.
        const int32_t coveredBefore = firstUncovered();
        record().collectCount = saturatedSum(record().collectCount, count);
        for (int32_t index = coveredBefore; isBoomOn() && index < firstUncovered(); ++index)
            state()["boomed"].push_back(index);
        refresh();
    }

    Json claim() {
        // Fixed before the loop, which lowers the count while the record's index stays put; asked
        // again in between, firstUncovered would stop too early. With needs of 10 and 20 and a
        // count of 35 both are paid and 5 stay for the third.
        const int32_t end = firstUncovered();
        const auto all = sections();
        Items won;
        for (int32_t index = record().collectRewardIndex; index < end; ++index) {
            record().collectCount -= all[index]->collectCount;
            won.insert(won.end(), all[index]->items.begin(), all[index]->items.end());
            if (const auto bonus = wasBoomed(index) ? bonusOf(index) : nullptr) {
                won.push_back(bonus);
                ++record().boomClaimCount;
            }
        }
        beginSection(end);
        return pay(won);
    }

    // The boom: a section that is filled inside its window pays a bonus

    int64_t boomTime(std::string_view key) const {
        return record().startTime + as<int64_t>(member(config("boom"), key)) * Realm::minuteMs;
    }
    // The window includes its first moment but not its last, and an ended run has none even if the
    // window reaches further.
    bool isBoomOn() const {
        return !run().ended && boomTime("fromMinute") <= realm().now() &&
               realm().now() < boomTime("toMinute");
    }
    // Claimed sections stay in the list, which does no harm because claim and refresh look only
    // from the record's index on.
    bool wasBoomed(int32_t index) const {
        return std::ranges::count(as<List<int32_t>>(member(state(), "boomed")), index) > 0;
    }
    // Bonuses belong to sections by position; those beyond the end of the list have none.
    Shared<Item> bonusOf(int32_t index) const {
        const Items bonuses = prizes(member(config("boom"), "items"));
        return index < std::ssize(bonuses) ? bonuses[index] : nullptr;
    }

    // The client lists every bonus of the schedule as won, so that holds only those which are or can be.
    void refresh() override {
        if (!config("boom").is_object()) return;
        const auto schedule = std::make_shared<BoomSchedule>();
        schedule->startTime = boomTime("fromMinute");
        schedule->endTime = boomTime("toMinute");
        const int32_t uncovered = firstUncovered(), count = static_cast<int32_t>(sections().size());
        // Sections already filled keep a bonus only if they were noted, the others only while the
        // window is open. With index 2 and uncovered 4, sections 2 and 3 go by the notes, 4 and
        // later by the clock.
        for (int32_t index = record().collectRewardIndex; index < count; ++index)
            if (index < uncovered ? wasBoomed(index) : isBoomOn())
                if (const auto bonus = bonusOf(index)) schedule->itemDic[index] = bonus;
        record().boomSchedule = schedule;
    }
    // The last refresh of joinedEvents ran before the run was marked as ended; this one drops the
    // bonuses that can't be won any more.
    void onEnd() override { refresh(); }
};

const EventClass<SymbolCollection> symbolCollectionRules{ActivityType::COMMON_SYMBOL_COLLECT,
                                                         ActivityType::NEW_SYMBOL_COLLECT};

Json claimCollectActivityReward(Request& request) {
    using Error = NetErrorCode::ActivityError;
    const auto collection = joinedEvent<SymbolCollection>(request);
    if (!collection) return refuseClaim(Error::ACTIVITY_NOT_FOUND, request.player, nullptr);
    if (!collection->owes())
        return refuseClaim(Error::COLLECT_COUNT_NOT_ENOUGH, request.player, collection.get());
    Json reply = collection->claim();
    tellChangedEvents(request, reply);
    return reply;
}

Json getRewardsBoomInfo(Request& request) {
    const auto collection = joinedEvent<SymbolCollection>(request);
    if (!collection) return failure(NetErrorCode::ActivityError::ACTIVITY_NOT_FOUND);
    // joinedEvent has refreshed a running event on the way, so the schedule fits the present time.
    // It is null for a row without a boom.
    const Shared<BoomSchedule>& schedule = collection->record().boomSchedule;
    return {{"boomRewardSequence", schedule ? writeValue(schedule->itemDic) : Json::object()}};
}

const Route collectionRoutes[] = {
    {"logic.activityHandler.claimCollectActivityReward", "S2CClaimCollectActivityReward",
     claimCollectActivityReward, Same{{"activityId"}, Same::WhenRefused}},
    {"logic.activityHandler.getRewardsBoomInfo", "S2CGetRewardsBoomInfo", getRewardsBoomInfo}};

}  // namespace
