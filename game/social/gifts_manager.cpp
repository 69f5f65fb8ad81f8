/*
 * Holds the gifts sent to the player and turns them into the rows that the gift box shows. A list
 * from the server, asked for or pushed, goes through onGetGiftsResponse(), which rebuilds rows_;
 * claims and sends then alter those rows once the server has agreed. New lists and claims raise
 * GiftsCountRefresh, on which screens read the rows again. Friends have to be loaded before the
 * gifts, because the spins and coins rows are built from _friendsList.
 */
#include "game/social/gifts_manager.h"

#include <algorithm>

#include "engine/base/log.h"
#include "game/activities/activity_manager.h"
#include "game/analytics/log_manager.h"
#include "game/cards/card_manager.h"
#include "game/core/event_manager.h"
#include "game/core/release_order.h"
#include "game/data/profile_manager.h"
#include "game/data/table_manager.h"
#include "game/net/messages/debug.h"
#include "game/net/messages/social.h"
#include "game/net/on_behalf.h"
#include "game/net/request.h"
#include "game/social/facebook_manager.h"
#include "game/ui/until_answered.h"

static const ReleasedAtRestart giftsAtRestart{ReleaseStep::Gifts, GiftsManager::Release};

namespace {

using giftItem = GiftsManager::giftItem;
using Gifts = std::vector<Shared<Gift>>;
using SendInfos = Map<std::string, List<int32_t>>;

constexpr ItemType dailyKinds[] = {ItemType::Spins, ItemType::Coin};

// If sendInfos lists only Spins for a friend, that friend's spins row is marked and the coins row
// isn't. Marks are only ever added here; they go when friendRows() builds new rows. The tip row
// has no player to look up.
void markSent(GiftsManager::GiftRows& rows, ItemType type, const SendInfos& sendInfos) {
    for (giftItem& row : rows) {
        const auto sent = row.isTip ? sendInfos.end() : sendInfos.find(row.player->_id);
        if (sent != sendInfos.end() && std::ranges::count(sent->second, static_cast<int32_t>(type)) > 0)
            row.isSent = true;
    }
}

// Those who can still be sent one come first, and of each group those whose gift waits.
GiftsManager::GiftRows friendRows(ItemType type, const FacebookManager::Players& friends, const Gifts& gifts,
                                  const SendInfos& sendInfos) {
    // One gift for each sender: a later one in the list replaces an earlier one. The keys are
    // views into ids that the gift and friend records own, and these outlive the map.
    std::map<std::string_view, Shared<Gift>> latest;
    for (const auto& gift : gifts)
        if (gift->item->itemType == type) latest[gift->sender->_id] = gift;
    GiftsManager::GiftRows rows;
    // For a friend without a gift, operator[] adds a null entry, and the null becomes the row's
    // gift.
    for (const auto& player : friends) rows.push_back({player, latest[player->_id]});
    markSent(rows, type, sendInfos);
    // The key is 0 for unsent with a gift, 1 for unsent without, 2 for sent with a gift and 3 for
    // sent without. Being stable, the sort keeps the order of the friends within a group.
    std::ranges::stable_sort(rows, {}, [](const giftItem& row) { return row.isSent * 2 + !row.gift; });
    // Added after the sort, which would otherwise move it away from the end.
    rows.push_back({.isTip = true});
    return rows;
}

// Unlike the daily rows, these start from the gifts: two cards from one sender make two rows, and
// the sender needn't be a friend. Cards that the table doesn't know are left out.
GiftsManager::GiftRows cardRows(const Gifts& gifts) {
    GiftsManager::GiftRows rows{{.isTip = true}};
    for (const auto& gift : gifts)
        if (gift->item->itemType == ItemType::Card && TableManager::GetCardById(gift->item->itemId))
            rows.push_back({gift->sender, gift});
    return rows;
}

// One spin or 10,000 coins; the caller still has to add receivers.
C2SSendGifts dailyGift(ItemType type) {
    C2SSendGifts gifts;
    gifts.item = std::make_shared<Item>(type, type == ItemType::Spins ? 1 : 10'000);
    return gifts;
}

// Ids and levels are matched by position, so they are added together.
void addReceiver(C2SSendGifts& gifts, const KPlayer& receiver) {
    gifts.receiverIds.push_back(receiver._id);
    gifts.receiverLevels.push_back(receiver.islandId);
}

// Nothing handles the reply, so a command that fails goes unnoticed here.
void sendGiftCommand(GiftsManager& owner, std::string route, Json body) {
    C2SDebugComond command;
    command.debugRoute = std::move(route);
    command.obj = std::move(body);
    request<S2CDebug>(owner, command, nullptr);
}

}  // namespace

GiftsManager::GiftsManager() {
    // A pushed list takes the same path as one asked for; a push that reports an error is dropped
    // and the old rows stay.
    onPush<S2CGetGifts>(*this, [this](const S2CGetGifts& push) {
        if (push.Succeed()) onGetGiftsResponse(push);
    });
}

// The list

Later<bool> GiftsManager::getGiftsList(bool screenWaits) { return onBehalfOf(*this, loadGifts(screenWaits)); }

// Nobody waits for this result: the counts arrive with GiftsCountRefresh, and false keeps a
// missing answer from raising a notice.
void GiftsManager::initGiftsRedCount() { getGiftsList(false); }

// -1 stands for a count not yet known. Once a list has come the count is at least 0, so later
// calls don't ask again.
Flow<bool> GiftsManager::initCardSentCount() { co_return CardSentCount != -1 || co_await getGiftsList(); }

Flow<bool> GiftsManager::loadGifts(bool screenWaits) {
    if (!co_await FacebookManager::Instance().loadFriends(screenWaits)) co_return false;
    // The friends are copied here, so someone who joins later has no row until the next load.
    _friendsList = FacebookManager::Instance().getFriends();
    const auto answer = co_await request<S2CGetGifts>(C2SGetGifts());
    if (answer.succeeded()) {
        onGetGiftsResponse(*answer.reply);
        co_return true;
    }
    if (answer) logError("get gift list error,code is :{}", answer->errorCode);
    // An error sent by the server is shown in any case, but silence only if a screen is waiting.
    if (answer || screenWaits) NoticeController::Show("", answer.errorText());
    co_return false;
}

void GiftsManager::onGetGiftsResponse(const S2CGetGifts& reply) {
    CardSentCount = std::max(reply.countSent, 0);
    _dailyClaimedCounts = reply.dailyClaimedCounts;
    Gifts gifts = reply.gifts;
    // Gifts without an item or a sender go first, because the code below reads both unchecked.
    std::erase_if(gifts, [](const auto& gift) { return !gift || !gift->item || !gift->sender; });
    for (ItemType type : dailyKinds) rows_[type] = friendRows(type, _friendsList, gifts, reply.sendInfos);
    rows_[ItemType::Card] = cardRows(gifts);
    // Raised after the rows are complete, as listeners read them straight away.
    EventManager::Instance().TriggerEvent(EventKeys::GiftsCountRefresh);
    clearExpiredGifts(gifts);
}

// Those of former friends, but for cards. A list that is out of date doesn't know who has become one.
void GiftsManager::clearExpiredGifts(const Gifts& gifts) {
    const FacebookManager& social = FacebookManager::Instance();
    // Judging by an old list could delete the gifts of a new friend. Skipping loses nothing, since
    // the next list from the server comes through here again.
    if (social.areFriendsDue()) return;
    C2SRemoveGifts removal;
    for (const auto& gift : gifts)
        if (gift->item->itemType != ItemType::Card && !social.isFriend(gift->sender->_id))
            removal.giftIds.push_back(gift->id);
    if (!removal.giftIds.empty()) request<S2CRemoveGifts>(*this, removal, nullptr);
}

// Counts rows with a waiting gift, so the tip row and friends without one don't add to it. Before
// the first list there are no rows and the result is 0.
int GiftsManager::getGiftCount(ItemType type) const {
    const auto rows = rows_.find(type);
    if (rows == rows_.end()) return 0;
    return static_cast<int>(
        std::ranges::count_if(rows->second, [](const giftItem& row) { return !!row.gift; }));
}

int GiftsManager::GiftsCount() const {
    return getGiftCount(ItemType::Spins) + getGiftCount(ItemType::Coin) + getGiftCount(ItemType::Card);
}

int GiftsManager::getCollectedValue(ItemType type) const {
    const auto count = _dailyClaimedCounts.find(static_cast<int32_t>(type));
    return count == _dailyClaimedCounts.end() ? 0 : count->second;
}

// Claiming

Later<bool> GiftsManager::claimOneGift(std::int64_t giftId) {
    return onBehalfOf(*this, claimGifts({giftId}));
}

Flow<bool> GiftsManager::claimGifts(std::vector<std::int64_t> giftIds) {
    C2SClaimGifts claim;
    claim.giftIds = std::move(giftIds);
    const auto answer = co_await requestUntilAnswered<S2CClaimGifts>(claim, {.spinner = Spinner::AtOnce});
    if (answer.succeeded()) {
        onClaimGiftsResponse(*answer.reply);
        co_return true;
    }
    if (answer) logError("claim gift error,code is :{}", answer->errorCode);
    NoticeController::Show("", answer.errorText());
    co_return false;
}

void GiftsManager::onClaimGiftsResponse(const S2CClaimGifts& reply) {
    KProfileManager& player = KProfileManager::Instance();
    Items items = reply.items;
    // Null items are dropped before the rewards are handed out and summed up.
    std::erase(items, nullptr);
    const auto isClaimed = [&](const giftItem& row) {
        return row.gift && std::ranges::count(reply.giftIds, row.gift->id) > 0;
    };

    if (reply.isCardGift) {
        CardManager::Instance().OnGetOneCardAsGift(items[0], reply.cardPackRewards, {});
        if (reply.stars > 0) player.SetStars(reply.stars, false);
        if (!reply.activityList.empty()) ActivityManager::Instance().updateActivitys(reply.activityList);
    } else {
        player.addRewardItems(items, "gifts");
        // The reply holds what this claim adds, not the day's total: 30 so far and a count of 20
        // make 50. Adding in 64 bits keeps the sum itself from overflowing.
        for (const auto& [type, count] : reply.dailyClaimedCounts)
            _dailyClaimedCounts[type] = static_cast<int32_t>(std::int64_t{_dailyClaimedCounts[type]} + count);
    }

    // A claimed card's row goes, while a friend's row only loses its gift, because the friend can
    // still be sent one. The daily rows aren't sorted again, so they keep their places.
    std::erase_if(rows_[ItemType::Card], isClaimed);
    for (ItemType type : dailyKinds)
        for (giftItem& row : rows_[type])
            if (isClaimed(row)) row.gift = nullptr;

    Reward claimed;
    claimed.items = items;
    for (const auto& [type, name] : {std::pair{ItemType::Coin, "coin"}, {ItemType::Spins, "spin"}})
        if (const std::int64_t sum = claimed.getItemCount(type); sum > 0)
            LogManager::Instance().logFreePropGet(name, static_cast<int>(_friendsList.size()), sum);
    EventManager::Instance().TriggerEvent(EventKeys::GiftsCountRefresh);
}

// Sending

Later<bool> GiftsManager::sendOneGift(ItemType type, const KPlayer& receiver) {
    C2SSendGifts gifts = dailyGift(type);
    addReceiver(gifts, receiver);
    return onBehalfOf(*this, sendGifts(gifts));
}

// One receiver for several cards, each sent as a single copy. The level is a fixed 1, which keeps
// both receiver lists equally long.
Later<bool> GiftsManager::sendCards(const std::vector<std::int32_t>& cardIds, const std::string& receiver) {
    C2SSendGifts gifts;
    gifts.receiverIds.push_back(receiver);
    gifts.receiverLevels.push_back(1);
    for (const int32_t cardId : cardIds)
        gifts.cardItems.push_back(std::make_shared<Item>(ItemType::Card, 1, cardId));
    return onBehalfOf(*this, sendGifts(gifts));
}

// A card goes again each time it is asked for. Without an answer, the day's count tells whether it has gone.
Flow<bool> GiftsManager::haveCardsGone(int sentBefore) {
    // onGetGiftsResponse() brings CardSentCount up to date before the comparison: 3 before and 4
    // now means that the cards have gone. If this request fails too, they count as not sent.
    const auto gifts = co_await requestUntilAnswered<S2CGetGifts>(C2SGetGifts());
    if (gifts.succeeded()) onGetGiftsResponse(*gifts.reply);
    co_return gifts.succeeded() && CardSentCount > sentBefore;
}

Flow<bool> GiftsManager::sendGifts(C2SSendGifts gifts) {
    // Read before the request, because haveCardsGone() overwrites the count.
    const int sentBefore = std::max<int>(CardSentCount, 0);
    const auto answer = co_await request<S2CSendGifts>(gifts, {.spinner = Spinner::WhenSlow});
    // Only cards without any answer get this second look. Daily gifts, and cards that the server
    // refused, go on to the notice below.
    if (!answer && !gifts.cardItems.empty() && co_await haveCardsGone(sentBefore)) {
        // The reply that would have brought the new card counts never came, so the cards are taken
        // off here one by one.
        for (const auto& card : gifts.cardItems) KProfileManager::Instance().CostCard(card->itemId, 1);
        co_return true;
    }
    if (!answer.succeeded()) {
        if (answer) logError("send gift error,code is :{}", answer->errorCode);
        NoticeController::Show("", answer.errorText());
        co_return false;
    }
    if (answer->isCardGift) {
        CardSentCount = std::max(answer->countSent, 0);
        // These are the counts that remain, set as they are and not subtracted.
        for (const auto& [cardId, count] : as<Map<int32_t, int32_t>>(answer->cardData))
            KProfileManager::Instance().UpdateCard(cardId, count);
    }
    for (ItemType type : dailyKinds) markSent(rows_[type], type, answer->sendInfos);
    co_return true;
}

// Both at once

bool GiftsManager::isAllFinished(ItemType type) {
    return std::ranges::all_of(rows_[type],
                               [](const giftItem& row) { return !row.gift && (row.isTip || row.isSent); });
}

Later<bool> GiftsManager::quickSend(ItemType type) { return onBehalfOf(*this, claimThenSend(type)); }

Flow<bool> GiftsManager::claimThenSend(ItemType type) {
    if (type == ItemType::Card) co_return false;
    const KProfileManager& player = KProfileManager::Instance();
    std::vector<std::int64_t> giftIds;
    // With full spins the claims are left out, but the sending below still takes place.
    if (type != ItemType::Spins || player.Spins() < player.MAX_SPIN_COUNT)
        for (const giftItem& row : rows_[type])
            if (row.gift) giftIds.push_back(row.gift->id);
    // A failed claim ends the action before anything is sent.
    if (!giftIds.empty() && !co_await claimGifts(giftIds)) co_return false;

    C2SSendGifts gifts = dailyGift(type);
    // Reads the rows anew after the claim. Of three friends with one already sent to, the other
    // two become receivers of a single message. The tip row must be skipped, as it has no player
    // to dereference.
    for (const giftItem& row : rows_[type])
        if (!row.isTip && !row.isSent) addReceiver(gifts, *row.player);
    // With nobody left to send to, the action counts as done and no request goes out.
    co_return gifts.receiverIds.empty() || co_await sendGifts(gifts);
}

// For testers

void GiftsManager::debugClearGifts(const std::string& playerId) {
    sendGiftCommand(*this, "gm.gmHandler.debugClearGifts", {{"playerId", playerId}});
}

void GiftsManager::debugSendGifts(const std::string& playerId, const Gifts& gifts) {
    sendGiftCommand(*this, "gm.gmHandler.debugSendGifts",
                    {{"playerId", playerId}, {"gifts", writeValue(List<Shared<Gift>>(gifts))}});
}
