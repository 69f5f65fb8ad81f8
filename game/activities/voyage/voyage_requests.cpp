/*
 * Carries a voyage's requests to the server: drawing the next cup, reviving a run and quitting it.
 * The coin and the gem voyage use messages of their own, so askForDraw and askForRevive turn
 * either reply into a Draw, and take() writes that into the run's record. openDiceCup and revive
 * leave their outcome in netErrorCode, to be read after the await, while quitActivity shows its
 * error and leaves netErrorCode alone.
 */
#include "game/activities/activity_request.h"
#include "game/activities/voyage/voyage_treasure_activity.h"
#include "game/analytics/item_change_reason.h"
#include "game/analytics/log_manager.h"
#include "game/data/profile_manager.h"
#include "game/net/messages/voyage.h"
#include "game/net/net_error_code.h"

// What the replies of both kinds of voyage say about a cup, each under keys of its own.
struct VoyageTreasureActivity::Draw {
    int errorCode = 0;
    int stage = 0;
    Shared<Item> item;
    Items items;
    int bestRewardIndex = 0;
    std::int64_t price = 0;  // of a revive, when the item is the clown
    std::int64_t coins = 0;  // these two: the player's, after a revive
    std::int64_t gems = 0;

    // A reply that succeeds without an item counts as PACKAGE_ERROR, so an errorCode of 0 means
    // that the item is there. The price and the balances stay 0 until the caller fills them in.
    template <class Reply>
    static Draw of(const Reply& reply, int stage) {
        const int broken = reply.item ? 0 : NetErrorCode::Common::PACKAGE_ERROR;
        return {reply.Succeed() ? broken : reply.errorCode, stage, reply.item, reply.items,
                reply.bestRewardIndex};
    }
};

template <class Ask>
static Ask aboutStage(int activityId, int stage) {
    Ask ask;
    ask.activityId = activityId;
    // The messages name the stage differently. The choice falls at compile time, so an ask with
    // neither field doesn't build.
    if constexpr (requires { ask.stageIndex; }) ask.stageIndex = stage;
    else ask.stage = stage;
    return ask;
}

Flow<> VoyageTreasureActivity::openDiceCup() { take(co_await askForDraw()); }

Flow<VoyageTreasureActivity::Draw> VoyageTreasureActivity::askForDraw() {
    if (!costsGems()) {
        const auto reply = co_await requestForActivity<S2COpenDiceCup>(
            aboutStage<C2SOpenDiceCup>(activityId, record().stage), activityName, "open dice cup");
        Draw draw = Draw::of(*reply.reply, reply->stage);
        draw.price = reply->reviveCoins;
        co_return draw;
    }
    const auto reply = co_await requestForActivity<S2COpenDiceCupGem>(
        aboutStage<C2SOpenDiceCupGem>(activityId, record().stage), activityName, "open dice cup");
    Draw draw = Draw::of(*reply.reply, reply->stageIndex);
    draw.price = reply->reviveItem ? reply->reviveItem->itemCount : 0;
    // Draw has no field for this, so it goes straight into the record; after an error the old
    // value stays.
    if (draw.errorCode == 0) record().reviveByAd = reply->reviveByAd;
    co_return draw;
}

// After an error the run stays as it was, currentReward included. Otherwise currentReward has to
// be set before isDead(), which judges by it. On the clown the price is stored and the earlier
// items stay; on a prize the items are replaced and the price stays.
void VoyageTreasureActivity::take(const Draw& draw) {
    netErrorCode = draw.errorCode;
    if (netErrorCode != 0) return;
    ActivityData& run = record();
    currentReward = draw.item;
    run.stage = draw.stage;
    if (isDead()) {
        (costsGems() ? run.reviveGems : run.reviveCoins) = draw.price;
    } else {
        run.items = draw.items;
        run.bestRewardIndex = draw.bestRewardIndex;
    }
}

Flow<> VoyageTreasureActivity::revive(bool reviveByAd) {
    // Read before the request: if a coin revive draws the clown again, take() stores the next
    // price, and the player would be charged that one.
    const std::int64_t price = getRevivePrice();
    const Draw draw = co_await askForRevive(reviveByAd);
    take(draw);

    KProfileManager& player = KProfileManager::Instance();
    if (netErrorCode != 0) {
        // A refusal can still bring the coin balance, and 0 leaves the player's coins alone. Too
        // few coins gives no notice here.
        if (draw.coins > 0) player.SetCoins(draw.coins);
        if (netErrorCode != NetErrorCode::ActivityError::VOT_INSUFFICIENT_COINS)
            co_await noticeRead(NetErrorCode::getDescription(netErrorCode));
    } else if (costsGems()) {
        // An ad costs no gems, but the server's total is checked either way.
        if (!reviveByAd)
            player.CostGems(static_cast<std::int32_t>(price), ItemChangeReason::VOYAGE_TREASURE_REVIVE);
        player.checkGems(static_cast<std::int32_t>(draw.gems));
    } else {
        player.CostCoins(price, ItemChangeReason::VOYAGE_TREASURE_REVIVE);
        player.checkCoins(draw.coins);
    }
}

Flow<VoyageTreasureActivity::Draw> VoyageTreasureActivity::askForRevive(bool reviveByAd) {
    if (!costsGems()) {
        const auto reply = co_await requestForActivity<S2CReviveVoyage>(
            aboutStage<C2SReviveVoyage>(activityId, record().stage), activityName, "revive");
        Draw draw = Draw::of(*reply.reply, reply->stage);
        draw.price = reply->reviveCoins;
        draw.coins = reply->coins;
        co_return draw;
    }
    auto ask = aboutStage<C2SReviveVoyageGem>(activityId, record().stage);
    ask.reviveByAd = reviveByAd;
    const auto reply = co_await requestForActivity<S2CReviveVoyageGem>(ask, activityName, "revive");
    Draw draw = Draw::of(*reply.reply, reply->stageIndex);
    // Carried over from the record, so that take() leaves the price unchanged if the clown comes
    // up again.
    draw.price = getRevivePrice();
    draw.coins = reply->coins;
    draw.gems = reply->gems;
    co_return draw;
}

// Gives 0 or the server's error code; an error changes nothing here. The loot is held in
// lootOnTheWay until handOverLoot(), and the record is closed before the manager gets the new list
// of activities.
template <class Reply, class Ask>
Flow<int> VoyageTreasureActivity::quit(Ask ask, QuitType type) {
    ask.reason = static_cast<int>(type);
    const auto reply = co_await requestForActivity<Reply>(ask, activityName, "quit");
    if (!reply->Succeed()) co_return reply->errorCode;
    finalRewards = reply->items;
    lootOnTheWay = std::make_shared<OnTheWay>(finalRewards);
    cardPackRewards = reply->cardPackRewards;
    record().isOpen = false;
    ActivityManager::Instance().updateActivitys(reply->activityList);
    co_return 0;
}

Flow<> VoyageTreasureActivity::quitActivity(QuitType type) {
    // After a new start of the app openStage is 0, and the stage that setOpenStage saved takes its
    // place.
    const int stage = openStage != 0 ? openStage : getCacheOpenStage();
    const int errorCode =
        co_await (costsGems() ? quit<S2CQuitVoyageGem>(aboutStage<C2SQuitVoyageGem>(activityId, stage), type)
                              : quit<S2CQuitVoyage>(aboutStage<C2SQuitVoyage>(activityId, stage), type));
    if (errorCode != 0) {
        co_await noticeRead(NetErrorCode::getDescription(errorCode));
        co_return;
    }
    // QuitType starts at 1, hence the - 1 below: Death is 3 and takes names[2]. The names must
    // keep the order of the enum.
    constexpr const char* names[] = {"GiveUp", "Finish", "Death", "ForceGiveUp"};
    LogManager::Instance().logVotEnd(names[static_cast<int>(type) - 1], showStage, getGuid());
}
