// The one draw that fills every chest, pack, box and golden card prize.
#include <algorithm>
#include <functional>

#include "game/data/records/activity_type.h"
#include "server/routes/cards/albums.h"
#include "server/routes/events/event_hooks.h"

namespace {

// The unlocked cards that haven't been drawn yet.
class Deck {
public:
    using Wish = std::function<bool(const TableCard&)>;

    // Cards of all the given albums go into one deck, so they compete in the same draw by their
    // weights. The player's current island decides what is unlocked.
    Deck(const Player& player, Realm& realm, const std::vector<Album>& albums) : realm_(realm) {
        for (const Album& album : albums)
            for (const auto& card : album.cards)
                if (card->unlockIslandId <= player.island->id) cards_.push_back(card);
    }

    // As many as there are of those that the wish allows.
    void draw(int64_t count, const Wish& wish = {}) {
        // A card that the wish refuses weighs 0: it can't come up in this draw but stays in the
        // deck for a later one.
        const auto weight = [&](const auto& card) { return !wish || wish(*card) ? weightOf(*card) : 0; };
        for (; count > 0; --count) {
            int total = 0;
            for (const auto& card : cards_) total += weight(card);
            // Nothing suitable is left, so fewer cards than asked for are drawn. Callers look at
            // the size of drawn instead of counting on the full number.
            if (total == 0) return;
            // With weights 60, 40 and 22 the total is 122. A lot of 75 falls to 15 at the first
            // card and to -25 at the second, which is drawn.
            int lot = realm_.roll(total);
            const auto card =
                std::ranges::find_if(cards_, [&](const auto& one) { return (lot -= weight(one)) < 0; });
            drawn.push_back(std::make_shared<Item>(ItemType::Card, 1, (*card)->id));
            // Taken out, so one deck never gives the same card twice. The total is added up anew
            // in the next round for this reason.
            cards_.erase(card);
        }
    }

    Items drawn = std::vector<Shared<Item>>();

private:
    static int weightOf(const TableCard& card) {
        // Grades outside 1 to 6 count as the nearest: grade 0 weighs 60 and grade 7 weighs 1.
        constexpr int byGrade[] = {60, 40, 22, 10, 3, 1};
        return byGrade[std::clamp(card.grade, 1, 6) - 1];
    }

    Realm& realm_;
    std::vector<Shared<TableCard>> cards_;
};

// Rounded down: in a boom 5 cards become 7.
int64_t withBoom(Player& player, Realm& realm, int64_t cards) {
    return isEventOpen(player, realm, ActivityType::CARDS_BOOM) ? cards * 3 / 2 : cards;
}

// Several in one item open as one, with all that they hold.
template <int cardsInOne>
void giveChest(Player& player, Item& item, Realm& realm) {
    // Three golden chests draw 4 * 3 = 12 cards from one deck, so there are no repeats among them.
    item.items =
        realm.give(player, drawCards(player, realm, cardsInOne * static_cast<int32_t>(item.itemCount)));
}

// Null when the table has no such pack; giveSeasonPack then opens it like a chest of two cards.
Shared<TableSeasonCardPackItem> seasonPack(const Item& item, Realm& realm) {
    const auto& packs = realm.tableAs<Rows<TableSeasonCardPackItem>>("seasonal_card_packs");
    const auto row = std::ranges::find(packs, item.itemId, &TableSeasonCardPackItem::id);
    return row == packs.end() ? nullptr : *row;
}

void giveSeasonPack(Player& player, Item& item, Realm& realm) {
    const auto row = seasonPack(item, realm);
    if (!row) return giveChest<2>(player, item, realm);
    if (item.items.empty()) {  // else it is a card that the player has been shown
        const TableSeasonCardPackItem& pack = *row;
        Deck deck(player, realm, {openAlbums(player, realm).back()});
        // The promised cards are drawn first, while the deck is still full. If too few have enough
        // stars, the next draw makes up the number with others.
        deck.draw(pack.minCount * item.itemCount,
                  [&](const TableCard& card) { return card.starLevel >= pack.minStars; });
        // The promised cards count towards the whole. Two packs of 4 cards with 1 promised each
        // hold 12 in a boom: 2 are drawn already, so 10 follow.
        deck.draw(withBoom(player, realm, pack.cardCount * item.itemCount) - std::ssize(deck.drawn));
        std::ranges::reverse(deck.drawn);  // the promised ones come last
        item.items = deck.drawn;
    }
    item.items = realm.give(player, item.items);
}

// A random card is any golden one; a dynamic one is the card named, or else one that the player lacks.
void giveGoldenCard(Player& player, Item& item, Realm& realm) {
    if (item.items.empty()) {
        // Golden cards come from the normal album only, even during a season.
        Deck deck(player, realm, {openAlbums(player, realm).front()});
        if (item.itemType == ItemType::DynamicCard)
            deck.draw(1, [&](const TableCard& card) {
                return card.isGolden() && copiesHeld(player, realm, card.id) == 0;
            });
        // Draws only if the wish above found nothing: 1 - 0 is one card, 1 - 1 is none. A player
        // who has all the unlocked golden cards gets another copy this way.
        deck.draw(1 - std::ssize(deck.drawn), &TableCard::isGolden);
        item.items = deck.drawn;
    }
    item.items = realm.give(player, item.items, item.itemCount);
}

const ItemGiver drawnCardGivers[] = {
    {ItemType::WoodenChest, giveChest<2>},  {ItemType::GoldenChest, giveChest<4>},
    {ItemType::MagicalChest, giveChest<8>}, {ItemType::SeasonalCardPack, giveSeasonPack},
    {ItemType::RandomCard, giveGoldenCard}, {ItemType::DynamicCard, giveGoldenCard},
};

}  // namespace

void nameKnownCard(Item& pack, int32_t lot, int32_t island, Player& player, Realm& realm) {
    constexpr int32_t known = 3;
    const auto row = pack.itemType == ItemType::SeasonalCardPack ? seasonPack(pack, realm) : nullptr;
    if (!row || row->cardType != known || !pack.items.empty()) return;
    // Copied, because the list of albums is gone after this statement and the filter below needs
    // cards of its own to remove.
    Rows<TableCard> golden = openAlbums(player, realm).back().cards;
    // The island passed in decides here, not the one where the player is now.
    std::erase_if(golden,
                  [&](const auto& card) { return !card->isGolden() || card->unlockIslandId > island; });
    // With 7 golden cards a lot of 16 names the one at index 2. The choice holds only as long as
    // the filtered list is the same. giveSeasonPack finds the card in items and gives it without a
    // draw.
    if (!golden.empty())
        pack.items = {std::make_shared<Item>(ItemType::Card, 1, golden[lot % golden.size()]->id)};
}

// Draws from the normal album and a running season's together.
Items drawCards(Player& player, Realm& realm, int32_t count) {
    Deck deck(player, realm, openAlbums(player, realm));
    deck.draw(withBoom(player, realm, count));
    return deck.drawn;
}
