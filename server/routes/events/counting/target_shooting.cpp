#include "game/core/saturate.h"
#include "server/routes/events/token_wheel/prize_draw.h"

namespace {

// The token wheel's draw, with boards of nine and tokens of its own.
struct TargetShooting : PrizeDraw {
    int32_t& tokens() const override { return player().tokens2; }
};

const EventClass<TargetShooting> targetShootingRules{ActivityType::TARGET_SHOOTING};

const ItemGiver shotGiver{ItemType::Token2, [](Player& player, Item& item, Realm&) {
                              player.tokens2 =
                                  saturatedSum(player.tokens2, static_cast<int32_t>(item.itemCount));
                          }};

}  // namespace
