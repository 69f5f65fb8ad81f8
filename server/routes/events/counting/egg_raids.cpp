/*
 * Swaps the coins of a raid's hole for eggs, and lets sets of eggs be traded for rewards. onDig
 * changes the player, the raid's outcome and the reply together, and adds the eggs to eggDic.
 * Trades go through takeEggs, which checks and pays the price in eggs, both for the route and for
 * what is settled in takeUnclaimed. The result of the last trade is kept in the event's state,
 * where the client can ask for it again.
 */
#include "game/core/saturate.h"
#include "game/data/records/egg_group.h"
#include "game/net/net_error_code.h"
#include "server/routes/events/event.h"

namespace {

// Now and then a hole of a raid holds eggs in place of its coins, and sets of eggs buy rewards.
struct EggRaids : ServerEvent {
    // Rewards are worked out for this player here, so what describe shows and what a trade gives
    // come from the same place.
    Shared<EggGroup> group(const std::string& id) const {
        const Json& trade = member(config("eggExchange"), id);
        const auto found = EggGroup::Parse(trade);
        if (found) found->rewards = prizes(member(trade, "rewards"));
        return found;
    }

    void describe(Json& entry) override {
        // The odds stay on the server.
        entry.erase("eggPercent");
        entry.erase("eggWeights");
        for (auto&& [id, trade] : entry["eggExchange"].items())
            if (const auto priced = group(id)) trade = priced->ToJson();
    }

    // False when the eggs don't suffice, or have been traded so often.
    bool takeEggs(const EggGroup& group, int32_t groupId) {
        if (!group.canBeTraded(record().eggDic, EggGroup::countIn(record().eggExchangeDic, groupId)))
            return false;
        // Reached only when the whole set is there, so a refused trade takes no eggs.
        for (std::size_t i = 0; i < group.eggNums.size(); ++i)
            record().eggDic[group.eggTypes[i]] -= group.eggNums[i];
        ++record().eggExchangeDic[groupId];
        return true;
    }

    // What the eggs that are left could still have bought, the dearest trades first.
    Items takeUnclaimed() override {
        Items bought;
        // Trades are keyed "1" up to their number, and the highest goes first. Each is repeated
        // until takeEggs refuses, which it does once eggs or allowed trades run out.
        for (int32_t id = static_cast<int32_t>(config("eggExchange").size()); id > 0; --id)
            for (const auto trade = group(std::to_string(id)); trade && takeEggs(*trade, id);)
                bought.insert(bought.end(), trade->rewards.begin(), trade->rewards.end());
        return bought;
    }

    int32_t drawKind() {
        const auto weights = as<List<int32_t>>(config("eggWeights"));
        int32_t kind = 1;
        // Weights of 50, 30 and 20 with a roll of 65: 65 - 50 leaves 15, and 15 - 30 falls below
        // 0, so the kind is 2. The last kind takes whatever remains, without its weight being
        // read.
        for (int luck = realm().roll(100); kind < std::ssize(weights); ++kind)
            if ((luck -= weights[kind - 1]) < 0) break;
        return kind;
    }

    void onDig(RaidOutcome& raid, Json& reply) override {
        constexpr int playerHoles = 3;
        if (realm().roll(100) >= as<int32_t>(config("eggPercent"))) return;
        const int hole = realm().roll(playerHoles);
        const auto coins = Item::Parse(element(member(reply, "raidRewards"), hole));
        const auto extra = Item::Parse(element(member(reply, "raidRewardsExtra"), hole));
        // Everything before this only reads, so a hole that holds no coins leaves the raid as it
        // was.
        if (!coins || coins->itemType != ItemType::Coin) return;

        // The player has the coins of this hole by now, times the bet and with the extra ones, so
        // they are taken back in the same measure.
        player().coins -= (coins->itemCount + (extra ? extra->itemCount : 0)) * raid.bet;
        raid.coins -= coins->itemCount;
        raid.perfect = false;
        const int32_t kind = drawKind();
        const Item eggs(ItemType::EasterEgg, 1 + realm().roll(2), kind);
        int32_t& held = record().eggDic[kind];
        // The reply shows the eggs before the bet, the record holds them after it: 2 eggs at a bet
        // of 3 add 6.
        held = saturatedSum(held, static_cast<int32_t>(eggs.itemCount * raid.bet));
        reply["raidRewards"][hole] = eggs.ToJson();
        if (extra) reply["raidRewardsExtra"][hole] = Item(ItemType::Coin, 0).ToJson();
    }
};

const EventClass<EggRaids> eggRaidsRules{ActivityType::EGG_RAIDS};

Json exchangeEasterEgg(Request& request) {
    using Error = NetErrorCode::ActivityError;
    const auto event = joinedEvent<EggRaids>(request);
    if (!event) return failure(Error::ACTIVITY_NOT_FOUND);
    const auto answer = [&] {
        return Json{{"items", member(event->state(), "lastTrade")}, {"activityInfo", event->tell()}};
    };
    const auto groupId = static_cast<int32_t>(request.number("eggExchangeId"));
    // Tells the last trade again without making one. It comes before the test for an open event,
    // so it also works after the end.
    if (groupId == EggGroup::lastTrade) return answer();
    if (!event->isOpen()) return failure(Error::ACTIVITY_NOT_FOUND);
    const auto group = event->group(std::to_string(groupId));
    if (!group || !event->takeEggs(*group, groupId)) return failure(Error::COLLECT_COUNT_NOT_ENOUGH);
    // Stored before answer is called, since that reads the items from the state.
    event->state()["lastTrade"] = writeValue(request.realm.give(request.player, group->rewards));
    return answer();
}

const Route eggRoutes[] = {
    {"logic.activityHandler.exchangeEasterEgg", "S2CExchangeEasterEgg", exchangeEasterEgg}};

}  // namespace
