// The quest slot. In its row of the calendar, bets and targets of coins are percent of the island's first building.

#include "server/routes/events/quest_slot/quest_slot.h"

#include <algorithm>
#include <array>
#include <numeric>

#include "game/core/saturate.h"
#include "game/data/tables/quest_pay_table.h"
#include "game/net/net_error_code.h"
#include "server/routes/by_weight.h"
#include "server/routes/events/event.h"
#include "server/routes/store/products.h"

namespace {

using QuestError = NetErrorCode::ActivityError;
using Line = std::array<int32_t, 3>;
// A stage's "questType" is compared with these, so their order belongs to the data: 0 counts
// spins, 1 adds up what was won, 2 what was bet. In advance, any other number counts as a bet.
enum Mission { SpinsMade, CoinsWon, CoinsBet };

// One place on each of the three strips, and the symbols found there, in the same order.
struct Stops {
    Line indices, symbols;
};

const QuestPayRow* rowFor(const Line& line, const Rows<QuestPayRow>& rows) {
    for (const auto& row : rows) {
        const auto fits = [&](int32_t symbol) { return std::ranges::count(row->symbols, symbol) > 0; };
        if (std::ranges::count_if(line, fits) >= row->count) return row.get();
    }
    return nullptr;
}

// Any of the places at which the reels show that row, or show none.
Stops stopsFor(const QuestPayRow* wanted, const Rows<QuestPayRow>& rows, Realm& realm) {
    // Every combination is tried, so three strips of 20 places cost 8000 calls of rowFor. The rows
    // are told apart by their address: the wanted one must come from these same rows.
    const auto strips = as<List<List<int32_t>>>(member(realm.table("slot_reels_quest"), "reels"));
    std::vector<Stops> all;
    for (int32_t a = 0; a < std::ssize(strips.at(0)); ++a)
        for (int32_t b = 0; b < std::ssize(strips.at(1)); ++b)
            for (int32_t c = 0; c < std::ssize(strips.at(2)); ++c)
                if (const Line line{strips[0][a], strips[1][b], strips[2][c]}; rowFor(line, rows) == wanted)
                    all.push_back({{a, b, c}, line});
    // The roll gets at least one side even when nothing fits, and at() then throws instead of
    // reading from an empty list.
    return all.at(realm.roll(std::max<int>(all.size(), 1)));
}

// The record's questIndex is the stage being played and its questParam the progress in it. A spin
// adds to the progress, a claim pays the full stage and moves to the next, and an index equal to
// the number of stages means that all are done.
class QuestSlot : public ServerEvent {
public:
    // Targets and bets go out in coins, already worked out from the percents, and are the very
    // numbers that spin and isStageFull compare with.
    void describe(Json& entry) override {
        entry["quests"] = Json::array();
        for (int32_t i = 0; i < stageCount(); ++i)
            entry["quests"].push_back({{"index", i},
                                       {"questType", missionOf(i)},
                                       {"questParam", targetOf(i)},
                                       {"betList", betsOf(i)},
                                       {"reward", writeValue(prizes(member(stage(i), "reward")))}});
        entry["freeItems"] = writeValue(prizes(config("freeItems")));
        entry["questStore"] = Products::store(Product::SkerrinQuest, player(), realm());
        // The client isn't told the weights by which turnWheel draws.
        entry.erase("wheelWeights");
    }
    void onJoin() override { record().questsName = row().name; }

    // The end is exclusive: with a duration of 300, a spin at 1000 protects up to 1299 and no
    // longer at 1300.
    bool protects() const {
        return record().lastSpinTime + as<int64_t>(config("raidProtectDuration")) > realm().now();
    }

    // The bet must be one of the coin amounts of the current stage, as betsOf works them out. Once
    // all stages are done the index stays past the end, and the bets of the last stage still hold.
    Json spin(int64_t questIndex, int64_t bet) {
        if (questIndex != record().questIndex || std::ranges::count(betsOf(record().questIndex), bet) == 0)
            return refuseClaim(QuestError::WRONG_QUEST, player(), this);
        if (player().coins < bet)
            return refuseClaim(NetErrorCode::Common::INSUFFICIENT_COINS, player(), this);

        // The outcome is drawn first and the reels are then chosen to show it, so the odds come
        // from the table's chances and not from how often a symbol stands on a strip.
        const auto& rows = realm().tableAs<Rows<QuestPayRow>>(QuestPayRow::CONFIG_NAME);
        const QuestPayRow* won = drawRow(rows);
        const Stops stops = stopsFor(won, rows, realm());
        Json result{
            {"bet", bet}, {"targetIndices", stops.indices}, {"symbolIds", stops.symbols}, {"reelsId", 3}};
        // A win rate is a percent of the bet. The wheel's rate takes the place of the row's own,
        // and a loss keeps 0.
        int64_t winRate = won ? won->winRate : 0;
        if (won && won->startsWheel()) {
            result["bonus"] = turnWheel();
            winRate = as<int64_t>(member(result["bonus"], "winRate"));
        }
        result["item"] = result.contains("bonus") ? Item(ItemType::QuestBonusWheel, 1).ToJson()
                                                  : Item(ItemType::QuestPayout, winRate).ToJson();

        // A bet of 2000 at a rate of 150 brings 3000. The bet is taken off before the gain is
        // added, so a rate below 100 leaves the player with fewer coins than before.
        const int64_t gain = saturatedProduct(bet, winRate) / 100;
        player().coins = saturatedSum(player().coins - bet, gain);
        // Comes before tell(), so that the reply carries the new progress.
        advance(bet, gain);
        return {{"coins", player().coins}, {"spinResult", std::move(result)}, {"activityInfo", tell()}};
    }

    // The index has to match, so a repeated claim for a stage already paid can't take the reward
    // of the next one.
    Json claimStage(int64_t questIndex) {
        if (questIndex != record().questIndex || isAllDone())
            return refuseClaim(QuestError::WRONG_QUEST, player(), this);
        if (!isStageFull()) return refuseClaim(QuestError::QUEST_NOT_COMPLETED, player(), this);
        return pay(takeUnclaimed());
    }
    // Progress starts again at 0 and any surplus is dropped: 12 spins towards a target of 10 don't
    // give the next stage 2. The reward is read with the old index, which only then moves on.
    Items takeUnclaimed() override {
        if (!isStageFull()) return {};
        record().questParam = 0;
        return prizes(member(stage(record().questIndex++), "reward"));
    }

    Json claimFreeItems() {
        // The flag is set in the same step that reads it, so a second claim finds 1 and is
        // refused.
        if (std::exchange(record().freeItemsClaimed, 1) == 1)
            return refuseClaim(QuestError::WRONG_QUEST, player(), this);
        return pay(prizes(config("freeItems")));
    }

private:
    int32_t stageCount() const { return static_cast<int32_t>(config("quests").size()); }
    bool isAllDone() const { return record().questIndex >= stageCount(); }
    // An index past the end gives the last stage. With 5 stages, index 5 reads stage 4, which spin
    // and advance rely on after everything is done.
    const Json& stage(int32_t index) const {
        return element(config("quests"), std::min(index, stageCount() - 1));
    }
    // The check for the end comes first, because targetOf would otherwise measure against the last
    // stage again.
    bool isStageFull() const { return !isAllDone() && record().questParam >= targetOf(record().questIndex); }
    // With a unit price of 6000, 50 percent are 3000 coins.
    int64_t coinsFor(int64_t percent) const { return saturatedProduct(run().unitPrice, percent) / 100; }
    int32_t missionOf(int32_t index) const { return as<int32_t>(member(stage(index), "questType")); }

    // A target of spins is a plain count, while the other missions hold a percent that becomes
    // coins.
    int64_t targetOf(int32_t index) const {
        const auto target = as<int64_t>(member(stage(index), "questParam"));
        return missionOf(index) == SpinsMade ? target : coinsFor(target);
    }

    std::vector<int64_t> betsOf(int32_t index) const {
        std::vector<int64_t> bets;
        for (int64_t percent : as<List<int64_t>>(member(stage(index), "betList")))
            bets.push_back(coinsFor(percent));
        return bets;
    }

    // Null stands for a loss. A row that a tester asked for by name is returned without a draw.
    const QuestPayRow* drawRow(const Rows<QuestPayRow>& rows) {
        const Str asked = as<Str>(member(state(), "next"));
        // Erased before it is used, so the wish holds for one spin even if no row has that name.
        state().erase("next");
        std::vector<int32_t> chances;
        for (const auto& row : rows) {
            if (!asked.empty() && row->name == asked) return row.get();
            chances.push_back(row->chance);
        }
        // Chances are parts of 1000. Rows of 100 and 250 leave 650 for a loss, at the place after
        // the last row. The rows must not add up to more than 1000, or this weight turns negative.
        chances.push_back(1000 - std::reduce(chances.begin(), chances.end()));  // of a loss
        const std::size_t place = drawByWeight(chances, realm());
        return place < rows.size() ? rows[place].get() : nullptr;
    }

    // The weights are in the event's row and the rates in a table of their own. They meet by
    // index, so both lists need the same order and length.
    Json turnWheel() {
        const std::size_t grid = drawByWeight(as<List<int32_t>>(config("wheelWeights")), realm());
        return {{"gridIndex", grid},
                {"winRate", element(member(realm().config("quest_bonus_wheel"), "winRates"), grid)}};
    }

    // The time feeds protects, and both it and the spin count go on after the last stage. Only the
    // progress stops there.
    void advance(int64_t bet, int64_t gain) {
        ActivityData& data = record();
        data.lastSpinTime = realm().now();
        ++data.questSpinCount;
        const int32_t mission = missionOf(data.questIndex);
        // Coins won count in full, without taking off the bet: a bet of 500 that brings 300 adds
        // 300.
        if (!isAllDone())
            data.questParam = saturatedSum(data.questParam, mission == SpinsMade  ? 1
                                                            : mission == CoinsWon ? gain
                                                                                  : bet);
    }

    // The items are given before coins and spins are read, so the reply shows the totals that
    // include them.
    Json pay(const Items& items) {
        Json reply{{"items", writeValue(realm().give(player(), items))}};
        reply.update({{"coins", player().coins}, {"spins", player().spins}, {"activityInfo", tell()}});
        return reply;
    }
};

// The quest's requests name no event: they mean the one that is open, and claims otherwise the last one.
enum class Quests { Open, Joined };

// Finds the quest, lets the answer act on it, and adds the changed events unless the answer is a
// refusal.
template <class Answer>
Json askQuest(Request& request, Answer answer, Quests which = Quests::Open) {
    auto quest = openEvent<QuestSlot>(request.player, request.realm);
    // The loop has no break, so of several joined quests the last in the list is taken.
    if (!quest && which == Quests::Joined)
        for (const auto& event : joinedEvents(request.player, request.realm))
            if (auto ended = std::dynamic_pointer_cast<QuestSlot>(event)) quest = std::move(ended);
    if (!quest) return refuseClaim(QuestError::ACTIVITY_NOT_FOUND, request.player, nullptr);
    Json reply = answer(*quest);
    if (!reply.contains("errorCode")) tellChangedEvents(request, reply);
    return reply;
}

// Spins need an open quest, whereas the two claims below also reach one that has ended.
Json questSpin(Request& request) {
    return askQuest(request, [&](QuestSlot& quest) {
        return quest.spin(request.number("questIndex"), request.number("bet"));
    });
}

Json claimQuestReward(Request& request) {
    return askQuest(
        request, [&](QuestSlot& quest) { return quest.claimStage(request.number("questIndex")); },
        Quests::Joined);
}

Json claimQuestFreeItems(Request& request) {
    return askQuest(
        request, [](QuestSlot& quest) { return quest.claimFreeItems(); }, Quests::Joined);
}

// The name of a row of the pay table; any other word, such as "clear", leaves the next spin to chance.
Json debugQuestSpin(Request& request) {
    return askQuest(request, [&](QuestSlot& quest) {
        quest.state()["next"] = request.text("param1");
        return Json::object();
    });
}

const EventClass<QuestSlot> questSlotRules{ActivityType::ZezizoQuest};
const TesterCommand questCommand{"debugQuestSpin", debugQuestSpin};
const Route questRoutes[] = {
    {"logic.activityHandler.questSpin", "S2CQuestSpin", questSpin},
    {"logic.activityHandler.claimQuestReward", "S2CClaimQuestReward", claimQuestReward,
     Same{{"questIndex"}, Same::WhenRefused}},
    {"logic.activityHandler.claimQuestFreeItems", "S2CClaimQuestFreeItems", claimQuestFreeItems,
     Same{{}, Same::WhenRefused}},
};

}  // namespace

// Looks at the open quest alone, so the protection ends with the event even if its time hasn't run
// out.
bool isProtectedByQuest(Player& player, Realm& realm) {
    const auto quest = openEvent<QuestSlot>(player, realm);
    return quest && quest->protects();
}
