/*
 * Sends the events of cards, chests, albums and card recycling. Parameter names are the field
 * names, since FIELDS copies them into the event; nothing is checked or stored. The show_id of a
 * card request comes from the caller, that of card recycling from the server clock.
 */
#include <fmt/ranges.h>

#include "game/analytics/log_manager.h"
#include "game/core/server_clock.h"

void LogManager::LogCardChest(int chest_id, const List<int>& card_id_arr, int season_card) {
    Str card_id_arr_str;  // not sent for an empty chest
    // Cards 3, 7 and 12 become the text 3,7,12, because a LogEvent field takes a number or a text
    // but no list.
    if (!card_id_arr.empty()) card_id_arr_str = fmt::format("{}", fmt::join(card_id_arr, ","));
    sendToServer("card_chest_get", FIELDS(chest_id, card_id_arr_str, season_card));
}

void LogManager::LogCardPackReward(int card_pack_id) {
    sendToServer("card_pack_complete", FIELDS(card_pack_id));
}

void LogManager::logAlbumComplete(const Str& activityName) {
    sendToServer("album_complete", FIELDS(activityName));
}

void LogManager::logCardSend(const Str& cardId) { sendToServer("card_send", FIELDS(cardId)); }

void LogManager::logCardGiftCollect(int cardId, int isNew) {
    sendToServer("card_gift_collect", FIELDS(cardId, isNew));
}

void LogManager::logCardAsk(std::int64_t show_id, int cardId) {
    sendToServer("card_ask", FIELDS(show_id, cardId));
}

// Carries only show_id, so it must be the one given to logCardAsk for the two events to be
// matched.
void LogManager::logCardAskSuccess(std::int64_t show_id) {
    sendToServer("card_ask_success", FIELDS(show_id));
}

void LogManager::logWildCardExchange(int cardId) { sendToServer("wild_card_exchange", FIELDS(cardId)); }

// The -1 is sent where no card is named. add is used because FIELDS would take the text -1 as the
// field's name.
void LogManager::logWildCardGet() { sendToServer("wild_card_get", LogEvent().add("cardId", -1)); }

void LogManager::logGoldenCardGet(int cardId, int isNew, const Str& from) {
    sendToServer("golden_card_get", FIELDS(cardId, isNew, from));
}

void LogManager::logGetNewCard(int cardId, int isNew, const Str& from) {
    sendToServer("new_card_get", FIELDS(cardId, isNew, from));
}

void LogManager::logCardRecycleEnter() {
    const std::int64_t show_id = ServerClock::now();
    sendToServer("card_recycle_enter", FIELDS(show_id));
}

void LogManager::logCardRecycleSelectChest(int chest_id, int current_card_stars) {
    sendToServer("card_recycle_select_chest", FIELDS(chest_id, current_card_stars));
}

void LogManager::logCardRecycleSkipCD(int chest_id, std::int64_t cost_coins) {
    sendToServer("card_recycle_skipcd", FIELDS(chest_id, cost_coins));
}

void LogManager::logCardRecycleTrade(int chest_id, int help_select, int star_overflow) {
    sendToServer("card_recycle_trade", FIELDS(chest_id, help_select, star_overflow));
}
