#include <algorithm>

#include "game/net/net_error_code.h"
#include "server/routes/events/event.h"

namespace {

// Now and then a spin hands out bubbles, each of which can be claimed once.
struct LuckyBubble : ServerEvent {
    static constexpr int spinsForBubbles = 8;
    static constexpr std::size_t mostInTheAir = 30;  // older ones have left the screen

    void onSpin(const SpinOutcome& spin, Json& reply) override {
        if (realm().roll(spinsForBubbles) != 0) return;
        ActivityData once = record();  // any record with bubbles launches them again
        Json& unclaimed = state()["unclaimed"];
        for (int count = 1 + realm().roll(3); count > 0; --count) {
            unclaimed.push_back(once.bubbles.emplace_back(blow(spin.bet))->ToJson());
            if (unclaimed.size() > mostInTheAir) unclaimed.erase(0);
        }
        reply["activityData"].push_back(once.ToJson());
    }

    Shared<Item> blow(int64_t bet) const {
        if (realm().roll(4) != 0)
            return std::make_shared<Item>(ItemType::Coin,
                                          bet * realm().unitPrice(player()) * (3 + realm().roll(6)) / 10);
        const int64_t most = as<int64_t>(config("maxSpins"));  // which the event promises, at every bet
        const int64_t spins = realm().roll(150) == 0 ? most : std::min(bet * (1 + realm().roll(2)), most);
        return std::make_shared<Item>(ItemType::Spins, spins);
    }

    // None unless the player was handed such a bubble.
    Shared<Item> burst(const Item& wished) const {
        const Items unclaimed = as<Items>(member(state(), "unclaimed"));
        for (std::size_t i = 0; i < unclaimed.size(); ++i) {
            if (unclaimed[i]->itemType != wished.itemType || unclaimed[i]->itemCount != wished.itemCount)
                continue;
            state()["unclaimed"].erase(i);
            return realm().give(player(), *unclaimed[i]);
        }
        return nullptr;
    }
};

const EventClass<LuckyBubble> luckyBubbleRules{ActivityType::LUCKY_BUBBLE};

// Bubbles that are in the air when the event ends still pay.
Json claimBubbles(Request& request) {
    Items paid;
    const auto events = joinedEvents(request.player, request.realm);
    for (const Shared<Item>& wished : as<Items>(member(request.body, "bubbles")))
        for (const auto& event : events) {
            const auto* bubbles = dynamic_cast<const LuckyBubble*>(event.get());
            const Shared<Item> item = wished && bubbles ? bubbles->burst(*wished) : nullptr;
            if (!item) continue;
            paid.push_back(item);
            break;
        }
    if (paid.empty()) return failure(NetErrorCode::Common::INVALID_PROTO_ARGUMENTS);
    return {{"bubbles", writeValue(paid)}};
}

const Route bubbleRoutes[] = {{"logic.activityHandler.claimBubbles", "S2CClaimBubbles", claimBubbles}};

}  // namespace
