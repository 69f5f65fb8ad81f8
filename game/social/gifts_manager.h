#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/motion/flow.h"
#include "game/core/of_today.h"
#include "game/core/singleton.h"

struct C2SSendGifts;
struct Gift;
struct KPlayer;
struct S2CClaimGifts;
struct S2CGetGifts;
enum class ItemType : std::int32_t;

// The spins, coins and cards that friends send each other. The days and their limits are the server's.
// What asks the server answers whether it succeeded; a failure has shown its notice.
class GiftsManager : public Singleton<GiftsManager> {
public:
    GiftsManager();

    // A row of the gift box.
    struct giftItem {
        std::shared_ptr<KPlayer> player;  // the friend, or who sent the card
        std::shared_ptr<Gift> gift;       // that waits
        bool isSent = false;              // the friend has had one of this kind today
        bool isTip = false;               // offers to invite friends, or to send cards
    };
    using GiftRows = std::vector<giftItem>;

    Later<bool> getGiftsList(bool screenWaits = true);  // builds the rows anew, and fires "GiftsCountRefresh"
    void initGiftsRedCount();

    // Of spins, coins or cards
    const GiftRows& getShowList(ItemType type) { return rows_[type]; }
    int getGiftCount(ItemType type) const;       // that wait
    int GiftsCount() const;                      // of all three
    int getCollectedValue(ItemType type) const;  // today

    Later<bool> claimOneGift(std::int64_t giftId);
    Later<bool> sendOneGift(ItemType type, const KPlayer& receiver);
    Later<bool> quickSend(ItemType type);  // claims what it can, then sends to all who have had none today
    bool isAllFinished(ItemType type);     // nothing is left for that

    static constexpr int cardsADay = 5;
    OfToday CardSentCount{-1};       // unknown before the day's first list
    Flow<bool> initCardSentCount();  // so that it is known
    Later<bool> sendCards(const std::vector<std::int32_t>& cardIds, const std::string& receiver);

    // For testers
    void debugClearGifts(const std::string& playerId);
    void debugSendGifts(const std::string& playerId, const std::vector<std::shared_ptr<Gift>>& gifts);

private:
    Flow<bool> loadGifts(bool screenWaits);
    void onGetGiftsResponse(const S2CGetGifts& reply);
    void clearExpiredGifts(const std::vector<std::shared_ptr<Gift>>& gifts);
    Flow<bool> claimGifts(std::vector<std::int64_t> giftIds);
    void onClaimGiftsResponse(const S2CClaimGifts& reply);
    Flow<bool> haveCardsGone(int sentBefore);
    Flow<bool> sendGifts(C2SSendGifts gifts);
    Flow<bool> claimThenSend(ItemType type);

    std::vector<std::shared_ptr<KPlayer>> _friendsList;  // when the list was asked for
    std::map<ItemType, GiftRows> rows_;
    std::map<std::int32_t, std::int32_t> _dailyClaimedCounts;  // by item type
};
