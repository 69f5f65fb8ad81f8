/*
 * Moves a player along a road by spins of a weighted wheel and hands out a box at each milestone.
 * Progress lives in the record: collectCount is the tokens in hand, trailCount the tile reached,
 * collectMax the tile of the next unclaimed box, and collectRewardIndex the number of boxes taken.
 * onJoin must set collectMax and draw the first stages before a spin. runTrailWheel checks the bet
 * and passes it to spin, which moves the runner and keeps the map drawn ahead, while
 * claimTrailActivityReward takes the boxes one at a time in road order.
 */
#include <algorithm>

#include "game/core/saturate.h"
#include "game/data/records/collect_item.h"
#include "game/net/net_error_code.h"
#include "server/routes/by_weight.h"
#include "server/routes/events/counting/counting_event.h"
#include "server/routes/store/offers.h"

namespace {

// Tokens turn a wheel that moves the player along a road of marked tiles, from one milestone's box to the next.
struct RoadRace : CountingEvent {
    enum Mark { NoMark = -1, Coin, Spin, Dash };
    static constexpr int32_t stagesAhead = 4;

    int32_t stageLen() const { return std::max(1, as<int32_t>(config("stageLen"))); }
    // With no milestones this is 0, so isAtEnd holds at once and both tokens and spins are
    // refused. The last entry counts as the end, so the milestones must be in rising order.
    int32_t endOfRoad() const {
        const auto milestones = sections();
        return milestones.empty() ? 0 : milestones.back()->collectCount;
    }

    // The road is the same on every island.
    List<Shared<CollectItem>> sections() const override {
        auto milestones = CountingEvent::sections();
        const Json& rows = member(config("collectReward"), "rewardsData");
        for (const auto& milestone : milestones)
            milestone->collectCount =
                as<int32_t>(member(element(rows, milestone->rewardIndex), "collectCount"));
        return milestones;
    }

    void describe(Json& entry) override {
        CountingEvent::describe(entry);
        entry.erase("gridWeights");
        entry.erase("trailItems");
    }

    void onJoin() override {
        const auto milestones = sections();
        if (milestones.empty()) return close();
        record().collectMax = milestones.front()->collectCount;
        extendMap();
    }

    void gain(int32_t count) override { record().collectCount = saturatedSum(record().collectCount, count); }
    bool isAtEnd() const { return record().trailCount >= endOfRoad(); }
    bool takeToken(const Item& token) override {
        if (token.itemType != ItemType::TrailWheelToken || isAtEnd()) return false;
        gain(static_cast<int32_t>(std::min<int64_t>(token.itemCount, INT32_MAX)));
        return true;
    }

    // A box stands at each milestone.
    bool isBoxLeft() const { return record().collectRewardIndex < std::ssize(sections()); }
    // Only the next unclaimed box is tested, even when the runner has passed several. With boxes
    // on 30 and 60 and the runner on 65, the first claim raises collectMax to 60 and the second
    // can follow.
    bool isSectionFull() const override { return isBoxLeft() && record().trailCount >= record().collectMax; }
    Items takeSection() override {
        const auto milestones = sections();
        const int32_t index = record().collectRewardIndex++;
        // The index is already raised here, so index + 1 exists whenever isBoxLeft holds. After
        // the last box collectMax keeps its value, and isBoxLeft alone makes isSectionFull false.
        if (isBoxLeft()) record().collectMax = milestones[index + 1]->collectCount;
        return milestones.at(index)->items;
    }

    std::size_t drawBy(const Json& weights) const {
        return drawByWeight(as<List<int32_t>>(weights), realm());
    }

    // The map

    List<int32_t> drawMarks(int32_t stage) const {
        const int32_t first = stage * stageLen(), end = endOfRoad();
        std::vector<int32_t> free;
        for (int32_t step = std::max(first, 1); step < std::min(first + stageLen(), end); ++step)
            free.push_back(step);
        // The tile after a milestone is kept clear as well: one on 30 removes 30 and 31. A
        // milestone on the last tile of a stage thus clears the first tile of the next.
        for (const auto& milestone : sections())
            for (int32_t taken : {milestone->collectCount, milestone->collectCount + 1})
                std::erase(free, taken);

        List<int32_t> marks = std::vector<int32_t>();
        const Json& rules = config("stageConfig");
        for (const auto& [mark, name] :
             {std::pair<Mark, std::string>{Coin, "coin"}, {Spin, "spin"}, {Dash, "dash"}}) {
            // The index drawn from the weights picks the count, so each Counts list must match its
            // CountWeights entry for entry. Coins are placed first, and when the free tiles run
            // out the remaining marks are dropped.
            int count = as<int>(
                element(member(rules, name + "Counts"), drawBy(member(rules, name + "CountWeights"))));
            for (; count > 0 && !free.empty(); --count) {
                const auto tile = free.begin() + realm().roll(static_cast<int>(free.size()));
                // Packs the offset within the stage and the mark into one number: with stages of
                // 20 tiles, a Dash on tile 47 becomes (47 - 40) * 10 + 2 = 72. move takes it apart
                // again, so a Mark has to stay below 10.
                marks.push_back((*tile - first) * 10 + mark);
                free.erase(tile);
            }
        }
        return marks;
    }

    // The runner never goes back, so the stages that the map has let go are not needed again.
    void extendMap() {
        ActivityData& race = record();
        // Starting at the old stageIndex keeps the stages that spin erased from being drawn again.
        const int32_t stood = std::exchange(race.stageIndex, race.trailCount / stageLen());
        for (int32_t stage = stood; stage <= race.stageIndex + stagesAhead; ++stage)
            if (!race.stageMap.contains(stage)) race.stageMap[stage] = drawMarks(stage);
    }

    // Answers the mark of the tile on which the move ends.
    int move(int64_t steps) {
        ActivityData& race = record();
        race.trailCount = static_cast<int32_t>(std::min<int64_t>(race.trailCount + steps, endOfRoad()));
        if (isAtEnd()) endOffersOf(ItemType::TrailWheelToken, player(), realm());
        // This must come before the lookup below, since it sets stageIndex for the new tile and
        // makes sure that stage has its marks.
        extendMap();
        for (int32_t entry : race.stageMap[race.stageIndex])
            if (entry / 10 == race.trailCount % stageLen()) return entry % 10;
        return NoMark;
    }

    Json spin(int32_t bet) {
        ActivityData& race = record();
        race.collectCount -= bet;
        // Erasing happens before the move, so the stages crossed in this spin stay in the map
        // until the next one.
        race.stageMap.erase(race.stageMap.begin(), race.stageMap.lower_bound(race.stageIndex));

        const std::size_t gridIndex = drawBy(config("gridWeights"));
        const int64_t steps = as<int64_t>(element(config("grids"), gridIndex)) * bet;
        int mark = move(steps);
        Json reply{{"gridIndex", gridIndex}, {"hasDash", mark == Dash ? 1 : 0}};
        // A Dash repeats the same steps once: 3 steps at bet 2 lead from tile 40 to 46 and on to
        // 52. The second landing decides the find, and a second Dash there neither moves the
        // runner nor gives anything.
        if (mark == Dash) mark = move(steps);

        const Items finds = prizes(config("trailItems"));
        // Coin and Spin serve as indexes 0 and 1 into trailItems, so the enum and the config must
        // keep the same order.
        if ((mark == Coin || mark == Spin) && mark < std::ssize(finds))
            reply["trailItem"] = realm().give(player(), *finds[mark], bet)->ToJson();
        reply["activityInfo"] = tell();
        return reply;
    }
};

const EventClass<RoadRace> roadRaceRules{ActivityType::WEST_RUSH};

Json runTrailWheel(Request& request) {
    using Error = NetErrorCode::ActivityError;
    const auto race = joinedEvent<RoadRace>(request);
    if (!race || !race->isOpen()) return failure(Error::ACTIVITY_NOT_FOUND);
    if (race->isAtEnd()) return failure(Error::COLLECT_REWARD_INDEX_MAX);
    const int64_t bet = request.number("bet");
    if (std::ranges::count(as<List<int64_t>>(race->config("betList")), bet) == 0 ||
        bet > race->record().collectCount)
        return failure(NetErrorCode::Common::INSUFFICIENT_TOKENS);
    return race->spin(static_cast<int32_t>(bet));
}

// A box that was reached in time can be claimed after the end: its popup may be open then.
Json claimTrailActivityReward(Request& request) {
    using Error = NetErrorCode::ActivityError;
    const auto race = joinedEvent<RoadRace>(request);
    if (!race) return failure(Error::ACTIVITY_NOT_FOUND);
    if (!race->isBoxLeft()) return failure(Error::COLLECT_REWARD_INDEX_MAX);
    if (!race->isSectionFull()) return failure(Error::COLLECT_COUNT_NOT_ENOUGH);
    // takeSection raises the index before the items are given, so a repeated claim is measured
    // against the next box.
    const Items items = request.realm.give(request.player, race->takeSection());
    return {{"items", writeValue(items)}, {"activityInfo", race->tell()}};
}

const Route roadRaceRoutes[] = {
    {"logic.activityHandler.runTrailWheel2", "S2CRunTrailWheel", runTrailWheel},
    {"logic.activityHandler.claimTrailActivityReward", "S2CClaimTrailActivityReward",
     claimTrailActivityReward},
};

}  // namespace
