/*
 * Ties the fields of the card messages to their names; recycling also filters its cards on the way
 * out.
 */
#include "game/net/messages/cards.h"

void C2SRecycleCards::keys(Keys& key) {
    Map<int32_t, int32_t> chosen = std::map<int32_t, int32_t>();
    for (const auto& [cardId, copies] : cardMap)
        if (copies > 0) chosen[cardId] = copies;
    // Reading fills the member, writing uses the filtered copy: 4: 2 and 9: 0 send only 4: 2.
    key("boxId", boxId)("cardMap", key.reading() ? cardMap : chosen);
}

void S2CRecycleCards::keys(Keys& key) {
    // The key "cardsForChestsInfo" has one "s" more than the member; keep both spellings.
    key("items", items)("boxId", boxId)("cardsForChestsInfo", cardsForChestInfo);
    key("cardPackRewards", cardPackRewards, When::Present)("activityData", activityList, When::Present);
}

void C2SExchangeWildCard::keys(Keys& key) { key("guid", guid)("normalCardId", normalCardId); }

void S2CExchangeWildCard::keys(Keys& key) {
    key("normalCard", normalCard)("cardPackRewards", cardPackRewards, When::Present);
    key("activityData", activityList, When::Present);
}

void S2CGetExpiredSeasonalAlbums::keys(Keys& key) {
    key.always()("seasonalCardDataMap", seasonalCardDataMap)("seasonalAlbums", seasonalAlbums);
}
