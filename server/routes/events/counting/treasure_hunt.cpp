/*
 * Runs a game of levels in which collected symbols turn into hammers and each hammer draws one
 * content of the current level. Hammers come in through gain, takeToken and found items, and hunt
 * spends one at a time. Drawing the prize leads to the next level, or after the last one to the
 * grand reward and the close of the event. Finds other than hammers wait in pendingRewards until
 * claimTreasure hands them over.
 */
#include <algorithm>

#include "game/core/saturate.h"
#include "game/net/net_error_code.h"
#include "server/routes/events/counting/counting_event.h"
#include "server/routes/store/offers.h"

namespace {

// Each level has so many contents as jars, the first of them its prize; a hammer draws one that is left.
// The client takes what "tokenCount" and "totalCount" gain together for hammers made of symbols, so every other
// change of the one is made up for in the other.
struct TreasureHunt : CountingEvent {
    static constexpr int32_t prizeIndex = 0;

    int32_t levelCount() const { return static_cast<int32_t>(config("levels").size()); }
    // Reads the level that the record is at now, so hunt must fetch the prize before it moves on.
    const Json& level(std::string_view key) const {
        return member(element(config("levels"), record().level), key);
    }
    // gain divides by this, so it must never come out as zero.
    int32_t exchangeRate() const { return grown(as<int32_t>(config("exchangeRate"))); }

    void describe(Json& entry) override {
        // entry has already merged the whole row configuration; the client gets only the figures
        // of the current level in place of these two.
        entry.erase("levels");
        entry.erase("jarContents");
        entry["levelCount"] = levelCount();
        entry["exchangeRate"] = exchangeRate();
        entry["rewardCount"] = level("jars");
        entry["bigRewardIndexArray"] = Json::array({prizeIndex});
        entry["bigReward"] = writeValue(prizes(level("prize")));
        entry["grandReward"] = writeValue(prizes(config("grandReward")));
    }

    void onJoin() override { addHammers(as<int32_t>(config("firstHammers"))); }
    bool owes() const override { return !record().pendingRewards.empty(); }

    void gain(int32_t count) override {
        // With a rate of 10, 7 symbols left over and 25 gained, 32 make 3 hammers and 2 symbols
        // stay. totalCount isn't touched, as these are hammers made of symbols.
        const int32_t symbols = saturatedSum(record().collectCount, count);
        record().tokenCount = saturatedSum(record().tokenCount, symbols / exchangeRate());
        record().collectCount = symbols % exchangeRate();
    }
    bool takeToken(const Item& token) override {
        if (token.itemType != ItemType::Treasure_Token) return false;
        addHammers(token.itemCount);
        return true;
    }
    // Keeps the sum of both counts: 3 and 10 become 5 and 8 for two hammers. A negative count
    // spends.
    void addHammers(int64_t count) {
        record().tokenCount += static_cast<int32_t>(count);
        record().totalCount -= static_cast<int32_t>(count);
    }
    // Hammers count at once and never wait for a claim, but the answer names everything that was
    // found.
    Json keep(const Items& found) {
        for (const Shared<Item>& item : found) {
            if (item->itemType == ItemType::Treasure_Token) addHammers(item->itemCount);
            else record().pendingRewards.push_back(item);
        }
        return found.empty() ? Json::array() : writeValue(found);
    }

    // The very first jar is never the prize: the guide explains that afterwards.
    int32_t drawContent() {
        const List<int32_t>& used = record().usedIndexArray;
        std::vector<int32_t> left;
        for (int32_t index = prizeIndex + 1; index < as<int32_t>(level("jars")); ++index)
            if (std::ranges::count(used, index) == 0) left.push_back(index);
        // A level with a single jar has nothing but the prize, so the empty case keeps the roll
        // from having no choice. With 4 jars and content 2 used, the list is 1, 3, 0.
        if (left.empty() || record().level > 0 || !used.empty()) left.push_back(prizeIndex);
        return left[realm().roll(static_cast<int>(left.size()))];
    }

    // The caller has to make sure that there is a hammer to spend and that the event is open.
    Json hunt() {
        addHammers(-1);
        Json reply{{"coins", player().coins}, {"spins", player().spins}, {"levelUp", 0}};
        if (const int32_t index = drawContent(); index != prizeIndex) {
            record().usedIndexArray.push_back(index);
            // jarContents leaves out the prize, so content 3 is its entry 2. The list is the same
            // at each level.
            reply["reward"] = keep(prizes(element(config("jarContents"), index - 1)));
        } else {
            reply["reward"] = keep(prizes(level("prize")));
            reply["levelUp"] = 1;
            // The next level starts with all its jars full.
            record().usedIndexArray = std::vector<int32_t>();
            // With 5 levels the step from 3 to 4 is the last. After that the level stays at 4, so
            // that level still finds its entry for the answer below.
            if (record().level + 1 < levelCount()) {
                ++record().level;
            } else {
                reply["grandReward"] = keep(prizes(config("grandReward")));
                close();
                endOffersOf(ItemType::Treasure_Token, player(), realm());
            }
            // Built after the level has changed, since it describes the level that the client
            // shows next.
            reply["activityConfig"] = entry();
        }
        reply["activityInfo"] = tell();
        return reply;
    }
};

const EventClass<TreasureHunt> treasureHuntRules{ActivityType::Treasure_Hunt};

Json huntTreasure(Request& request) {
    const auto hunt = joinedEvent<TreasureHunt>(request);
    // joinedEvent also finds events that are over, hence the extra check.
    if (!hunt || !hunt->isOpen()) return failure(NetErrorCode::ActivityError::ACTIVITY_NOT_FOUND);
    if (hunt->record().tokenCount < 1) return failure(NetErrorCode::Common::INSUFFICIENT_TOKENS);
    return hunt->hunt();
}

Json claimTreasure(Request& request) {
    const auto hunt = joinedEvent<TreasureHunt>(request);
    if (!hunt) return failure(NetErrorCode::ActivityError::ACTIVITY_NOT_FOUND);
    if (!hunt->owes()) return failure(NetErrorCode::ActivityError::COLLECT_COUNT_NOT_ENOUGH);
    // No check for an open event here: what was found can be claimed after the close. The bag is
    // emptied as it is taken, so a second claim finds nothing owed.
    const Items bag = std::exchange(hunt->record().pendingRewards, nullptr);
    const Items items = request.realm.give(request.player, bag);
    return {{"items", writeValue(items)}, {"activityInfo", hunt->tell()}};
}

const Route huntRoutes[] = {{"logic.activityHandler.huntTreasure", "S2CHuntTreasure", huntTreasure},
                            {"logic.activityHandler.claimTreasure", "S2CClaimTreasure", claimTreasure,
                             Same{{"activityId"}, Same::WhenRefused}}};

}  // namespace
