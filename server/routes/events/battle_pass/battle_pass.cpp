/*
 * Turns a player's deeds into badges, and badges into rewards on a free lane and a golden one. The
 * event hooks and countForPass all end in count, which advances the matching quests and passes new
 * badges to setBadges; that also sets the bonus bank. Claims read the badge total through
 * PassTrack to see which rows are reached, and the record keeps the rows already taken. The bank
 * is paid by a route of its own, once the pass is over. A sale marks a joined pass as paid, or
 * leaves a credit that onJoin uses up.
 */
#include "game/net/net_error_code.h"
#include "server/routes/events/battle_pass/pass_quests.h"
#include "server/routes/events/event.h"
#include "server/routes/store/sales.h"

namespace {

using Quest = BattlePassQuestType;
using Error = NetErrorCode::ActivityError;

// Quests earn badges, and badges open rows of rewards: a free one, and one for owners of the pass.
struct BattlePass : ServerEvent {
    PassTrack track() const { return PassTrack(row().config); }

    // Swaps the raw rewards of the row for what this player would get. takeRow goes through the
    // same prizes call, so a change to one must be made to the other, or the client shows what
    // isn't paid.
    void describe(Json& entry) override {
        for (const char* lane : {"freeRewards", "passRewards"})
            for (Json& rewards : entry[lane]) rewards = writeValue(prizes(rewards));
    }

    // A pass bought while there was none to mark is kept as a count in Purchases. Each join uses
    // up one: with 2 in store, this pass becomes active and 1 is left for a later one.
    void onJoin() override {
        renewQuests();
        if (int32_t& paid = player().state<Purchases>().passes; paid > 0) {
            --paid;
            record().passActive = 1;
        }
    }
    // Without the golden pass the bank may fill up, but it is not owed.
    bool owes() const override { return record().passActive == 1 && record().bonusBankSpins > 0; }

    // The rows, of each lane

    bool isRowDue(int32_t row, bool golden) const {
        const auto& claimed = golden ? record().claimedPassRewardIndexes : record().claimedFreeRewardIndexes;
        return isRowReached(row, golden) && std::ranges::count(claimed, row) == 0;
    }
    // Rows count from 0 and stages from 1, so at stage 3 the rows 0, 1 and 2 are reached. The
    // index comes from the client, hence the test for both ends before it is used to look up a
    // row.
    bool isRowReached(int32_t row, bool golden) const {
        return row >= 0 && row <= track().maxStage() && row < track().stageOf(record().collectCount) &&
               (!golden || record().passActive == 1);
    }
    // Marks the row as claimed and tests nothing, so isRowDue must have been asked first; a second
    // call would pay again.
    Items takeRow(int32_t row, bool golden) {
        (golden ? record().claimedPassRewardIndexes : record().claimedFreeRewardIndexes).push_back(row);
        return prizes(element(config(golden ? "passRewards" : "freeRewards"), row));
    }
    // Rows are marked as they are collected, so a second call finds nothing more. The bonus bank
    // is not part of it.
    Items takeUnclaimed() override {
        Items unclaimed;
        for (int32_t row = 0; row <= track().maxStage(); ++row)
            for (bool golden : {false, true})
                if (isRowDue(row, golden))
                    for (const Shared<Item>& item : takeRow(row, golden)) unclaimed.push_back(item);
        return unclaimed;
    }

    // The quests

    void onSpin(const SpinOutcome& spin, Json&) override { count(Quest::COST_SPINS, spin.bet); }
    void onAttack(const AttackOutcome&, Json& reply) override {
        count(Quest::ATTACK);
        if (reply.contains("petAttackReward")) count(Quest::ATTACK_WITH_PET);
    }
    void onRaid(const RaidOutcome&, Json& reply) override {
        count(Quest::RAID);
        if (reply.contains("petRaidReward")) count(Quest::RAID_WITH_PET);
    }
    void onBuild(const BuildOutcome&, Json&) override { count(Quest::BUILD); }
    void onNewIsland(Json&) override { count(Quest::COMPLETE_ISLAND); }

    // Adds a deed to each quest of its type. A quest that counts amounts sums them up and
    // completes once: with a target of 100, amounts of 60 and 50 make 110 and complete it. For the
    // others every deed is a completion, up to maxCount, and the amount is ignored.
    void count(Quest type, int64_t amount = 1) {
        for (const Json& quest : config("passQuests")) {
            const auto number = [&](const char* key) { return as<int32_t>(member(quest, key)); };
            if (Quest{number("passQuestType")} != type) continue;
            // Progress is kept under the quest's id as text, and the entry comes into being with
            // the first deed.
            Json& progress = record().passQuestInfoMap[std::to_string(number("passQuestId"))];
            const int32_t done = as<int32_t>(member(progress, "claimedCount"));
            if (done >= (countsAmount(type) ? 1 : number("maxCount"))) continue;

            const int64_t sum =
                countsAmount(type) ? as<int64_t>(member(progress, "passQuestParam")) + amount : 0;
            const bool completes = !countsAmount(type) || sum >= number("passQuestTarget");
            // The flag adds 1 or 0 to the completions. The entry is replaced as a whole, so a
            // further key would be lost here unless it is written too.
            progress = {{"claimedCount", done + completes}, {"passQuestParam", sum}};
            if (completes) setBadges(saturatedSum(record().collectCount, number("rewardBadges")));
        }
    }

    // The bank is worked out from the total, not added to, so the two must change together.
    // Anything that sets collectCount directly would leave an outdated bank behind.
    void setBadges(int32_t total) {
        record().collectCount = total;
        record().bonusBankSpins = track().bankOf(total);
    }

    // Forgets progress and completions alike, so each quest can pay again; the badges earned stay.
    // The next renewal is due when the realm's day ends.
    void renewQuests() {
        record().passQuestInfoMap = Json::object();
        record().refreshTime = realm().now() + realm().untilTomorrow();
    }
};

const EventClass<BattlePass> battlePassRules{ActivityType::BATTLE_PASS};

// Only here: the client must hear of a new day with no amounts in it, or it keeps those of the old one.
Json refreshPassQuests(Request& request) {
    const auto pass = joinedEvent<BattlePass>(request);
    if (!pass) return failure(Error::ACTIVITY_NOT_FOUND);
    // Renewed only once the time has come, so asking again on the same day keeps the progress.
    if (request.realm.now() >= pass->record().refreshTime) pass->renewQuests();
    return {{"activityInfo", pass->tell()}};
}

Json claimPassReward(Request& request) {
    auto& [player, body, realm] = request;
    const auto pass = openEvent<BattlePass>(player, realm);
    if (!pass) return failure(Error::ACTIVITY_NOT_FOUND);
    ActivityData& record = pass->record();
    const int32_t index = as<int32_t>(member(body, "rewardIndex"));
    const bool golden = request.number("passActive") == 1;
    // The order decides the answer: a row out of reach, or a golden one without the pass, is
    // refused here, which leaves an earlier claim as the only cause for the next refusal.
    if (!pass->isRowReached(index, golden)) return failure(Error::COLLECT_COUNT_NOT_ENOUGH);
    if (!pass->isRowDue(index, golden)) return failure(Error::RANK_REWARD_CLAIMED);

    // The argument is evaluated first, so the row is marked before its items are given.
    const Items items = realm.give(player, pass->takeRow(index, golden));
    // Remembers the first card inside each dynamic card; an empty one has no first item to read.
    for (const Shared<Item>& item : items)
        if (item->itemType == ItemType::DynamicCard && !item->items.empty())
            record.dynamicCardIds.push_back(item->items[0]->itemId);

    Json reply{{"items", writeValue(items)},
               {"rewardIndex", index},
               {"passActive", int{golden}},
               {"coins", player.coins},
               {"spins", player.spins}};
    tellChangedEvents(request, reply);
    return reply;
}

Json claimPassBonusBank(Request& request) {
    auto& [player, body, realm] = request;
    const auto pass = joinedEvent<BattlePass>(request);
    if (!pass) return failure(Error::ACTIVITY_NOT_FOUND);
    // While the pass is open, each new badge sets the bank anew, so a bank paid early would fill
    // up again.
    if (pass->isOpen()) return failure(Error::RANK_REWARD_CAN_NOT_CLAIM);
    if (!pass->owes()) return failure(Error::RANK_REWARD_NO_REWARD_CONFIG);
    // The exchange empties the bank as it reads it, and a repeated claim then fails at owes.
    const Item spins(ItemType::Spins, std::exchange(pass->record().bonusBankSpins, 0));
    const Items items{realm.give(player, spins)};
    return {{"items", writeValue(items)}, {"coins", player.coins}, {"spins", player.spins}};
}

// A pass that has ended while the player paid still gets them its bank. With none to open, it's the next one.
const AtSale passAtSale{[](Sale& sale) {
    if (sale.product.store != Product::BattlePass) return;
    auto& [player, body, realm] = sale.request;
    Shared<BattlePass> bought;
    for (const auto& event : joinedEvents(player, realm))
        if (const auto pass = std::dynamic_pointer_cast<BattlePass>(event);
            pass && !(bought && bought->isOpen()))
            bought = pass;
    // The loop keeps the first open pass it meets, or else the last of the ended ones. The
    // exchange marks that pass as paid and returns the old value: if it was 1 already, or there is
    // no pass at all, the purchase is stored for onJoin.
    if (!bought || std::exchange(bought->record().passActive, 1) == 1) ++player.state<Purchases>().passes;
}};

// "debugPass setBadge 120"
Json debugPass(Request& request) {
    const auto pass = openEvent<BattlePass>(request.player, request.realm);
    if (!pass || request.text("param1") != "setBadge") return failure(Error::ACTIVITY_NOT_FOUND);
    // A negative number is raised to 0. Going through setBadges keeps the bank in step with the
    // total.
    pass->setBadges(std::max(as<int32_t>(member(request.body, "param2")), 0));
    return Json::object();
}

const TesterCommand passCommand{"debugPass", debugPass};

const Route passRoutes[] = {
    {"logic.activityHandler.refreshPassQuests", "S2CRefreshPassQuests", refreshPassQuests},
    {"logic.activityHandler.claimPassReward", "S2CClaimPassReward", claimPassReward,
     Same{{"rewardIndex", "passActive"}, Same::WhenRefused}},
    {"logic.activityHandler.claimPassBonusBank", "S2CClaimPassBonusBank", claimPassBonusBank,
     Same{{"activityId"}, Same::WhenRefused}},
};

}  // namespace

void countForPass(Player& player, Realm& realm, BattlePassQuestType type, int64_t amount) {
    if (const auto pass = openEvent<BattlePass>(player, realm)) pass->count(type, amount);
}
