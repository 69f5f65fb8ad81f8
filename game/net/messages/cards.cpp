#include "game/net/messages/cards.h"

void C2SRecycleCards::keys(Keys& key) { key("boxId", boxId)("cardMap", cardMap); }

void S2CRecycleCards::keys(Keys& key) {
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
