/*
 * Plugs the player's token counter into PrizeDraw, which does the drawing, and lets token items
 * fill that counter.
 */
#include <algorithm>

#include "game/core/saturate.h"
#include "server/routes/events/token_wheel/prize_draw.h"

namespace {

struct TokenWheel : PrizeDraw {
    // A reference, so that the decrement in draw reaches the player.
    int32_t& tokens() const override { return player().tokens; }
};

// Tokens keep between the events.
void giveTokens(Player& player, Item& item, Realm&) {
    player.tokens =
        static_cast<int32_t>(std::clamp<int64_t>(saturatedSum(item.itemCount, player.tokens), 0, INT32_MAX));
}

const EventClass<TokenWheel> tokenWheelRules{ActivityType::TOKEN_WHEEL};
const ItemGiver tokenGiver{ItemType::Token, giveTokens};

}  // namespace
