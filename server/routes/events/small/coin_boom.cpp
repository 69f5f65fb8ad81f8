/*
 * Pays extra coins for spins, attacks and raids. Each handler names its source, and pay checks it
 * against the row's "boomTypes", gives the share and puts it into the reply as "boomReward".
 */
#include <algorithm>

#include "server/routes/events/event.h"

namespace {

// A share of the coins of a spin, an attack or a raid comes on top.
struct CoinBoom : ServerEvent {
    void onSpin(const SpinOutcome& spin, Json& reply) override {
        if (spin.won == ItemType::Coin) pay(ItemType::Coin, spin.count, spin.bet, reply);
    }
    void onAttack(const AttackOutcome& attack, Json& reply) override {
        pay(ItemType::Attack, attack.coins, attack.bet, reply);
    }
    void onRaid(const RaidOutcome& raid, Json& reply) override {
        pay(ItemType::Raid, raid.coins, raid.bet, reply);
    }

    void pay(ItemType source, int64_t coins, int64_t bet, Json& reply) const {
        const Json& boom = config("boomConfig");
        // At 50 percent, 1000 coins bring 500. The division rounds down, so 19 coins at 5 percent
        // bring 0 and nothing is paid or reported.
        const Item share(ItemType::Coin, coins * as<int32_t>(member(boom, "boomPercent")) / 100);
        const auto sources = as<List<ItemType>>(member(boom, "boomTypes"));
        if (share.itemCount <= 0 || std::ranges::count(sources, source) == 0) return;
        realm().give(player(), share, bet);
        reply["boomReward"] = share.ToJson();
    }
};

const EventClass<CoinBoom> coinBoomRules{ActivityType::COIN_BOOM};

}  // namespace
