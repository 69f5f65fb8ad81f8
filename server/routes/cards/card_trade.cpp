// Spare cards for boxes.
#include <algorithm>

#include "game/net/net_error_code.h"
#include "server/route.h"
#include "server/routes/cards/albums.h"
#include "server/routes/events/event_hooks.h"

namespace {

using TradeError = NetErrorCode::CardForChestError;

// Null for an unknown box and for one not offered on the player's island. Both ends of the range
// belong to it.
Shared<TableCardsForChest> boxOnOffer(const Request& request) {
    const int32_t island = request.player.island->id;
    for (const auto& box : TableCardsForChest::Parse(request.realm.config("cards_for_chests")))
        if (box->boxId == request.number("boxId") && box->islandStart <= island && island <= box->islandEnd)
            return box;
    return nullptr;
}

// A copy, so changes to it count only once keepWait has stored them. A box never used before
// starts with a default wait.
CardsForChestInfo waitOf(const Player& player, int32_t boxId) {
    const auto known = player.cardsForChestInfoDic.find(boxId);
    return known == player.cardsForChestInfoDic.end() ? CardsForChestInfo() : *known->second;
}

Json keepWait(Player& player, int32_t boxId, const CardsForChestInfo& wait) {
    player.cardsForChestInfoDic[boxId] = std::make_shared<CardsForChestInfo>(wait);
    return {{"boxId", boxId}, {"cardsForChestsInfo", wait.ToJson()}};
}

Json recycleCards(Request& request) {
    auto& [player, body, realm] = request;
    const auto box = boxOnOffer(request);
    if (!box) return failure(TradeError::RECYCLE_NOT_ALLOWED);
    CardsForChestInfo wait = waitOf(player, box->boxId);
    // At exactly cd the wait is over. A paid skip, marked by skipFlag 1, opens the box before
    // that.
    const bool isWaiting = realm.now() < wait.cd;
    if (isWaiting && wait.skipFlag != 1) return failure(TradeError::RECYCLE_NOT_ALLOWED);

    const auto offered = as<Map<int32_t, int32_t>>(member(body, "cardMap"));
    int64_t stars = 0;
    for (const auto& [cardId, copies] : offered) {
        // One copy must stay: with 3 held, at most 2 can be offered. A card of no open album is
        // held 0 times and is refused here, so findCard below has a result.
        if (copies < 1 || copies >= copiesHeld(player, realm, cardId))
            return failure(TradeError::INSUFFICIENT_CARDS);
        stars += int64_t{copies} * findCard(player, realm, cardId)->starLevel;
    }
    // Only the minimum is checked: cards worth more stars than the cost are all taken, with
    // nothing returned for the surplus.
    if (stars < box->costStars) return failure(TradeError::INSUFFICIENT_STARS);
    // All offers have passed by now, so a refusal never leaves some of the cards taken.
    for (const auto& [cardId, copies] : offered) takeSpareCopies(player, realm, cardId, copies);

    // A skip counts once it is used: the game keeps a box shut whose skips are all counted.
    wait.skipCount = isWaiting ? wait.skipCount + 1 : 0;
    // The skip is spent by this trade, and the wait that starts now needs a new one.
    wait.skipFlag = 0;
    wait.cd = realm.now() + box->cd;
    // Sets the price of skipping the new wait, which rises with the skips used in a row. At a unit
    // price of 1000 and 50 stars it's 5000 at first, and 10000 after one used skip.
    const int64_t skipCost = realm.unitPrice(player) * box->costStars / 10 * (wait.skipCount + 1);
    // The sum is made in 64 bits and capped, since skipCost holds only 32.
    wait.skipCost = static_cast<int32_t>(std::min<int64_t>(skipCost, INT32_MAX));

    Json reply = keepWait(player, box->boxId, wait);
    reply["items"] = Json::array({realm.give(player, Item(ItemType::Box, 1, box->boxId))->ToJson()});
    tellChangedEvents(request, reply);
    return reply;
}

Json skipCDForChest(Request& request) {
    auto& [player, body, realm] = request;
    const auto box = boxOnOffer(request);
    if (!box) return failure(TradeError::RECYCLE_NOT_ALLOWED);
    CardsForChestInfo wait = waitOf(player, box->boxId);
    if (wait.skipFlag == 1) return keepWait(player, box->boxId, wait);  // the first answer was lost
    if (realm.now() >= wait.cd) return failure(TradeError::RECYCLE_NOT_ALLOWED);
    // The count is raised in recycleCards, not here, so it holds the skips already used in a row.
    // A wait that runs out by itself sets it back to 0 at the next trade.
    if (wait.skipCount >= box->maxSkipCDCount) return failure(TradeError::REACH_MAX_SKIP_CD_COUNT);
    if (player.coins < wait.skipCost) return failure(NetErrorCode::Common::INSUFFICIENT_COINS);

    // Charges the price that was stored when the wait began, even if the unit price has changed
    // since.
    player.coins -= wait.skipCost;
    wait.skipFlag = 1;
    return keepWait(player, box->boxId, wait);
}

const Route cardTradeRoutes[] = {
    {"logic.logicHandler.recycleCards", "S2CRecycleCards", recycleCards,
     Same{{"boxId", "cardMap"}, Same::WhenRefused}},
    {"logic.logicHandler.skipCDForChest", "S2CSkipCDForChest", skipCDForChest},
};

}  // namespace
