/*
 * Plays a voyage in which each stage is either won or stopped by a clown, with revivals paid in
 * coins or, for VOT_GEM, in gems or by an ad. openDiceCup draws a cup: a prize joins rewardItems
 * and the next stage is filled, while an item of type None stops the voyage until reviveVoyage has
 * charged the price and drawn another cup. lastItemIndex holds that state, being alive or the
 * clown's cup. quitVoyage ends the voyage once and gives what the reason allows.
 */
#include <algorithm>

#include "game/core/saturate.h"
#include "game/net/net_error_code.h"
#include "server/routes/events/event.h"
#include "server/routes/store/ads.h"
#include "server/routes/store/products.h"

namespace {

using VoyageError = NetErrorCode::ActivityError;

// Stage after stage one of four cups is drawn, before the player picks. Nothing is paid until they go home.
struct Voyage : ServerEvent {
    static constexpr int cups = 4, alive = -1;
    enum Reason { GiveUp = 1, Finish, Death, ForceGiveUp };

    bool costsGems() const { return row().type == ActivityType::VOT_GEM; }
    const char* stageKey() const { return costsGems() ? "stageIndex" : "stage"; }
    bool isDead() const { return record().lastItemIndex != alive; }
    bool isFinished() const { return record().stage >= as<int32_t>(config("stageLength")); }
    bool hasLeft() const { return as<bool>(member(state(), "left")); }

    void describe(Json& entry) override {
        entry.erase("prizes");
        entry.erase("revivePrice");
        entry["specialItems"] = writeValue(prizes(config("specialItems")));
        if (!costsGems()) return;
        entry["finalRewardItems"] = writeValue(prizes(config("finalRewardItems")));
        entry["votGemsStore"] = Products::store(Product::GemsPack, player(), realm());
    }

    void onJoin() override {
        // Grants the gem voyage its single revival by ad. charge sets the flag to 0, and it is not
        // renewed from stage to stage.
        record().reviveByAd = costsGems();
        fillCups();
    }

    // Prizes grow with the stage. A safe stage has its special one in place of the clown, the first stage a fourth.
    void fillCups() {
        ActivityData& voyage = record();
        // Filling the cups is also what lifts the clown's hold after a revival. A finished voyage
        // is left with no cups at all.
        voyage.lastItemIndex = alive;
        voyage.items.clear();
        if (isFinished()) return;

        const auto safeStages = as<List<int32_t>>(config("specialStages"));
        const Items specials = prizes(config("specialItems"));
        // The position of the stage in specialStages also picks its special item, and equals
        // size() when the stage is not listed. A listed stage that has no matching special gets no
        // clown either and is filled from the pool alone.
        const auto safe =
            static_cast<std::size_t>(std::ranges::find(safeStages, voyage.stage) - safeStages.begin());
        if (safe < safeStages.size() && safe < specials.size()) voyage.items.push_back(specials[safe]);
        else if (safe == safeStages.size() && voyage.stage > 0)
            voyage.items.push_back(std::make_shared<Item>(ItemType::None, 0));

        // Drawn entries leave the pool, so none is used twice in a stage. A short pool leaves
        // fewer than four cups.
        for (Items pool = prizes(config("prizes")); voyage.items.size() < cups && !pool.empty();) {
            const auto drawn = pool.begin() + realm().roll(static_cast<int>(pool.size()));
            Item& prize = *voyage.items.emplace_back(*drawn);
            // Mergeable prizes gain one more multiple every three stages: stage 2 keeps the count,
            // stage 3 doubles it and stage 7 triples it. Other kinds keep their count.
            if (itemKind(prize.itemType).mergeable)
                prize.itemCount = saturatedProduct<int64_t>(prize.itemCount, 1 + voyage.stage / 3);
            pool.erase(drawn);
        }
        // The special item or the clown was pushed first, so it is swapped to a random cup. The
        // check keeps drawCup from rolling over zero cups.
        if (!voyage.items.empty()) std::swap(voyage.items.front(), voyage.items[drawCup()]);
    }

    int drawCup() const { return realm().roll(static_cast<int>(record().items.size())); }

    Json win(int cup) {
        // The prize is held before fillCups clears the items, and the stage rises before the call
        // so that the new cups suit the next stage.
        const Shared<Item> prize = record().rewardItems.emplace_back(record().items.at(cup));
        ++record().stage;
        fillCups();
        return outcome(*prize);
    }

    Json outcome(const Item& found) {
        const ActivityData& voyage = record();
        // After a win, stage and items already describe the next stage, while item is the prize
        // just drawn.
        Json reply{{stageKey(), voyage.stage}, {"item", found.ToJson()}, {"items", writeValue(voyage.items)}};
        if (costsGems()) {
            reply["reviveItem"] = Item(ItemType::Gem, voyage.reviveGems).ToJson();
            reply["reviveByAd"] = voyage.reviveByAd;
        } else {
            reply["reviveCoins"] = voyage.reviveCoins;
        }
        tell();  // the client has all of it from this reply
        return reply;
    }

    Json open() {
        // Once the clown is met, another open draws nothing and gets the same clown answer with
        // the same price.
        if (!isDead()) {
            const int cup = drawCup();
            if (record().items.at(cup)->itemType != ItemType::None) return win(cup);
            meetClown(cup);
        }
        return outcome(Item(ItemType::None, 0));
    }

    void meetClown(int cup) {
        const Json& price = config("revivePrice");
        // With first 10 and perStage 5, a clown on stage 4 costs 10 + 5 * 4 = 30 gems, or 30 times
        // unitPrice in coins. The amount is stored, and charge later takes exactly that.
        const int64_t units =
            as<int64_t>(member(price, "first")) + as<int64_t>(member(price, "perStage")) * record().stage;
        record().lastItemIndex = cup;
        if (costsGems()) record().reviveGems = units;
        else record().reviveCoins = saturatedProduct(units, run().unitPrice);
    }

    // 0, or why it can't be paid.
    int charge(bool byAd) {
        ActivityData& voyage = record();
        if (!costsGems()) {
            if (player().coins < voyage.reviveCoins) return VoyageError::VOT_INSUFFICIENT_COINS;
            player().coins -= voyage.reviveCoins;
        } else if (byAd) {
            // The flag is tested first, so no ad view is counted once the revival by ad is used
            // up.
            if (voyage.reviveByAd != 1 || !countAdView(player(), realm(), AdSlotId::Revival))
                return VoyageError::VOT_AD_REVIVE_DISABLED;
            voyage.reviveByAd = 0;
        } else {
            if (player().gems < voyage.reviveGems) return VoyageError::VOT_INSUFFICIENT_GEMS;
            player().gems -= static_cast<int32_t>(voyage.reviveGems);
        }
        return 0;
    }

    Json revive(bool byAd) {
        // Payment comes before win, so a refusal leaves the clown and the cups as they were. A
        // voyage that isn't stopped has nothing to revive and is refused without a charge.
        const int refusal = isDead() ? charge(byAd) : VoyageError::VOT_WRONG_STAGE;
        const int others = static_cast<int>(record().items.size()) - 1;
        // Picks among the cups other than the clown's: with the clown at 2 of four cups, rolls 0,
        // 1 and 2 give cups 3, 0 and 1. At least two cups are needed.
        Json reply = refusal ? failure(refusal)
                             : win((record().lastItemIndex + 1 + realm().roll(others)) % (others + 1));
        reply["coins"] = player().coins;
        reply["gems"] = player().gems;
        return reply;
    }

    Items loot(int64_t reason) const {
        // Death and ForceGiveUp bring home nothing. GiveUp after three wins with no clown since
        // pays the first two, and Finish pays all of them plus the final reward.
        Items won = reason == GiveUp || reason == Finish ? record().rewardItems : Items();
        // The newest draw still lies under its cup.
        if (reason == GiveUp && !isDead() && !won.empty()) won.pop_back();
        if (reason == Finish)
            for (const Shared<Item>& prize : prizes(config("finalRewardItems"))) won.push_back(prize);
        return won;
    }
};

const EventClass<Voyage> voyageRules{ActivityType::VoyageTreasure, ActivityType::VOT_GEM};

// 0 when the request is about the stage on which the voyage stands.
int stageRefusal(const Voyage* voyage, const Request& request) {
    if (!voyage || !voyage->isOpen()) return VoyageError::ACTIVITY_NOT_FOUND;
    if (voyage->isFinished()) return VoyageError::VOT_ALL_STAGES_COMPLETED;
    // A win raises the stage, so a repeat of the request that won no longer matches and can't draw
    // a second prize.
    return request.number(voyage->stageKey()) == voyage->record().stage ? 0 : VoyageError::VOT_WRONG_STAGE;
}

Json openDiceCup(Request& request) {
    const auto voyage = joinedEvent<Voyage>(request);
    const int refusal = stageRefusal(voyage.get(), request);
    return refusal ? failure(refusal) : voyage->open();
}

Json reviveVoyage(Request& request) {
    const auto voyage = joinedEvent<Voyage>(request);
    const int refusal = stageRefusal(voyage.get(), request);
    return refusal ? failure(refusal) : voyage->revive(request.number("reviveByAd") == 1);
}

// Who is at sea when the event ends may still bring the loot home.
Json quitVoyage(Request& request) {
    const auto voyage = joinedEvent<Voyage>(request);
    const int64_t reason = request.number("reason");
    if (!voyage || voyage->hasLeft()) return failure(VoyageError::ACTIVITY_NOT_FOUND);
    if (reason < Voyage::GiveUp || reason > Voyage::ForceGiveUp ||
        (reason == Voyage::Finish && !voyage->isFinished()))
        return failure(VoyageError::VOT_WRONG_STAGE);

    // The loot is worked out while the record still stands, and the left flag is set before
    // anything is given, so a second quit is refused by hasLeft.
    const Items loot = voyage->loot(reason);
    voyage->state()["left"] = true;
    voyage->close();
    voyage->tell();
    Json reply{{"items", writeValue(request.realm.give(request.player, loot))}};
    tellChangedEvents(request, reply);
    return reply;
}

const Same sameStage{{"activityId", "stage", "stageIndex"}, Same::WhenRefused};
const Same sameQuit{{"activityId", "reason"}, Same::WhenRefused};

// Both currencies share their handlers, because the type of the joined event decides between coins
// and gems, not the route that was called.
const Route voyageRoutes[] = {
    {"logic.activityHandler.openDiceCup", "S2COpenDiceCup", openDiceCup, sameStage},
    {"logic.activityHandler.openDiceCupGem", "S2COpenDiceCupGem", openDiceCup, sameStage},
    {"logic.activityHandler.reviveVoyage", "S2CReviveVoyage", reviveVoyage, sameStage},
    {"logic.activityHandler.reviveVoyageGem", "S2CReviveVoyageGem", reviveVoyage, sameStage},
    {"logic.activityHandler.quitVoyage", "S2CQuitVoyage", quitVoyage, sameQuit},
    {"logic.activityHandler.quitVoyageGem", "S2CQuitVoyageGem", quitVoyage, sameQuit},
};

}  // namespace
