// Random boxes: one table says what each may hold, for the player to read and for the dice.
#include <fmt/format.h>

#include <stdexcept>

#include "game/data/records/item.h"
#include "server/realm.h"
#include "server/route.h"
#include "server/routes/cards/albums.h"

namespace {

struct BoxShare : Record<BoxShare> {
    ItemType itemType{};
    int32_t least = 0, most = 0;  // coins count in prices of the island's first building
    int32_t wildCardIn = 0;       // of cards: one box in so many holds a wild card besides

    void keys(Keys& key) {
        key("itemType", itemType)("least", least)("most", most)("wildCardIn", wildCardIn);
    }
    int64_t unit(const Player& player, const Realm& realm) const {
        return itemType == ItemType::Coin ? realm.unitPrice(player) : 1;
    }
};

struct BoxRow : Record<BoxRow> {
    int32_t id = 0;
    Str name;
    List<Shared<BoxShare>> contents;

    void keys(Keys& key) { key("id", id)("name", name)("contents", contents); }
};

const Rows<BoxRow>& boxTable(const Realm& realm) { return realm.tableAs<Rows<BoxRow>>("boxes"); }

Json describeBox(const BoxRow& box, const Player& player, const Realm& realm) {
    Json described = {
        {"itemId", box.id}, {"itemName", writeValue(box.name)}, {"itemRandomCount", box.contents.size()}};
    for (int number = 0; const auto& share : box.contents) {
        const int64_t unit = share->unit(player, realm);
        const Json range = {{"itemRange", {share->least * unit, share->most * unit}}};
        Json& entry = described[fmt::format("itemRandom{}", ++number)];
        entry = {{"itemType", static_cast<int32_t>(share->itemType)}, {"itemRanges", Json::array({range})}};
        if (share->wildCardIn > 0) entry.update({{"wildCardId", 1}, {"wildCardInCount", share->wildCardIn}});
    }
    return described;
}

Json getBoxConfig(Request& request) {
    Json boxes = Json::object();
    for (const auto& box : boxTable(request.realm))
        boxes[std::to_string(box->id)] = describeBox(*box, request.player, request.realm);
    return {{"boxConfig", std::move(boxes)}};
}

// Several boxes in one item open as one, with all that they hold.
void giveBox(Player& player, Item& item, Realm& realm) {
    const auto box = std::ranges::find(boxTable(realm), item.itemId, &BoxRow::id);
    if (box == boxTable(realm).end()) throw std::logic_error("there is no box " + item.toString());

    Items rolled;
    for (const auto& share : (*box)->contents) {
        const int32_t amount = share->least + realm.roll(share->most - share->least + 1);
        if (share->itemType != ItemType::Card) {
            rolled.push_back(std::make_shared<Item>(share->itemType, amount * share->unit(player, realm)));
            continue;
        }
        const Items cards = drawCards(player, realm, amount);
        rolled.insert(rolled.end(), cards.begin(), cards.end());
        if (!cards.empty() && share->wildCardIn > 0 && realm.roll(share->wildCardIn) == 0)
            rolled.push_back(std::make_shared<Item>(ItemType::WildCard, 1, 1));
    }
    item.items = realm.give(player, rolled, item.itemCount);
}

// Whoever puts a gift box among their rewards has packed it.
void giveGiftBox(Player& player, Item& item, Realm& realm) {
    item.items = realm.give(player, item.items, item.itemCount);
}

const ItemGiver boxGivers[] = {{ItemType::Box, giveBox}, {ItemType::GiftBox, giveGiftBox}};
const Route boxRoutes[] = {{"logic.logicHandler.getBoxConfig", "S2CGetBoxConfig", getBoxConfig}};

}  // namespace
