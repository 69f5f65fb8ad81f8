/*
 * Checks and takes the cards that a player sends away. The whole gift is checked before the first
 * card is taken, with the copies added up by card, since the same card may be listed more than
 * once. The day's count is kept in PlayerCards and raised at the end.
 */
#include "server/routes/cards/card_gifts.h"

#include <algorithm>

#include "server/routes/cards/albums.h"
#include "server/routes/events/event.h"

namespace {

constexpr int cardsADay = 5;
constexpr int cannotBeSent = 40, notSpare = 41, allSentToday = 42;

bool isFreedByTrade(Player& player, Realm& realm, int32_t cardId) {
    return std::ranges::any_of(openEvents(player, realm), [&](const auto& event) {
        return event->row().type == ActivityType::GOLDEN_TRADE &&
               std::ranges::count(as<List<int32_t>>(event->config("tradableGoldenCards")), cardId) > 0;
    });
}

const TesterCommand clearSendCard{"clearSendCard", [](Request& request) {
                                      request.player.state<PlayerCards>().sent = {};
                                      return Json::object();
                                  }};

}  // namespace

Json takeGiftCards(Player& sender, Realm& realm, const Items& cards) {
    if (cards.empty()) return failure(cannotBeSent);
    // A gift is refused as a whole: after 4 cards today, one of 2 would make 6 and none is sent.
    if (cardsSentToday(sender, realm) + cards.size() > cardsADay) return failure(allSentToday);
    std::map<int32_t, int32_t> copies;
    for (const auto& item : cards) {
        const bool isOneCard = item && item->itemType == ItemType::Card && item->itemCount == 1;
        const auto card = isOneCard ? findCard(sender, realm, item->itemId) : nullptr;
        if (!card || (card->isGolden() && !isFreedByTrade(sender, realm, card->id)))
            return failure(cannotBeSent);
        // Counts the copies so far in this gift. With 3 held, the first two pass and the third is
        // refused, as 3 >= 3, so one copy stays with the sender.
        if (++copies[card->id] >= copiesHeld(sender, realm, card->id)) return failure(notSpare);
    }

    Json left = Json::object();
    for (const auto& [cardId, sent] : copies) {
        takeSpareCopies(sender, realm, cardId, sent);
        left[std::to_string(cardId)] = copiesHeld(sender, realm, cardId);
    }
    // A reference to the kept counter, so the sum below is stored with the player.
    int32_t& sentToday = sender.state<PlayerCards>().sent.on(realm.today());
    sentToday += static_cast<int32_t>(cards.size());
    return {{"cardSendInfo", {{"countSent", sentToday}, {"cards", std::move(left)}}}};
}

int32_t cardsSentToday(Player& player, const Realm& realm) {
    return player.state<PlayerCards>().sent.on(realm.today());
}
