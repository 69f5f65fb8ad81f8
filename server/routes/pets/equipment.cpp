// Where equipment comes from: single pieces, chests, and the chests that building drops.
#include "server/routes/pets/equipment.h"

#include <stdexcept>

#include "game/core/saturate.h"
#include "game/data/tables/equip_tables.h"

const Json& equipRow(const Realm& realm, int32_t equipId) {
    return member(realm.config("equip"), std::to_string(equipId));
}

int32_t readyPieces(const Player& player, int32_t equipId) {
    const auto stack = std::ranges::find(player.bagData, equipId, &EquipInfo::guid);
    return stack == player.bagData.end() ? 0 : (*stack)->itemCount;
}

void addReadyPieces(Player& player, int32_t equipId, int32_t count) {
    auto& bag = player.bagData;
    auto stack = std::ranges::find(bag, equipId, &EquipInfo::guid);
    if (stack == bag.end()) stack = bag.insert(stack, std::make_shared<EquipInfo>(equipId, 0));
    (*stack)->itemCount = saturatedSum((*stack)->itemCount, count);
    if ((*stack)->itemCount <= 0) bag.erase(stack);
}

namespace {

struct BuildChests {
    static constexpr auto name = "buildChests";
    int32_t lastAt = 0;  // the number of the build that dropped the latest

    void keys(Keys& key) { key("lastAt", lastAt); }
};

TableChestEquip chestTable(const Realm& realm) { return {{realm.config("chest_equip")}}; }

// One of those that the store shows for such a chest on the player's island.
int32_t drawPiece(const Player& player, ItemType chest, Realm& realm) {
    const List<int32_t> ids = chestTable(realm).getEquipIds(player.island->id, chest);
    if (ids.empty()) throw std::logic_error("there is no equipment for this island");
    return ids[realm.roll(static_cast<int>(ids.size()))];
}

// Without an id it is a piece by chance.
void givePiece(Player& player, Item& item, Realm& realm) {
    if (item.itemId == 0) item.itemId = drawPiece(player, ItemType::EquipWoodenChest, realm);
    addReadyPieces(player, item.itemId, static_cast<int32_t>(item.itemCount));
}

// A chest that nobody has packed is filled by chance, a sub-item for each piece.
void givePiecesOfChest(Player& player, Item& chest, Realm& realm) {
    const int64_t pieces =
        chestTable(realm).getEquipCount(player.island->id, chest.itemType) * chest.itemCount;
    if (chest.items.empty())
        for (int64_t i = 0; i < pieces; ++i)
            chest.items.push_back(
                std::make_shared<Item>(ItemType::Equip, 1, drawPiece(player, chest.itemType, realm)));
    chest.items = realm.give(player, chest.items);
}

const ItemGiver equipmentGivers[] = {{ItemType::Equip, givePiece},
                                     {ItemType::EquipWoodenChest, givePiecesOfChest},
                                     {ItemType::EquipGoldenChest, givePiecesOfChest},
                                     {ItemType::EquipMagicalChest, givePiecesOfChest}};

// What the tutorial merges, in the order in which it expects it on the board.
Item tutorialChest() {
    Item chest(ItemType::EquipGoldenChest, 1);
    for (const int32_t id : {1, 1, 1, 101, 101, 101, 101, 101})
        chest.items.push_back(std::make_shared<Item>(ItemType::Equip, 1, id));
    return chest;
}

}  // namespace

Shared<Item> chestOfBuild(Player& player, Realm& realm) {
    constexpr int32_t buildsToFirst = 2, buildsBetween = 5;
    int32_t& lastAt = player.state<BuildChests>().lastAt;
    const bool isFirst = lastAt == 0;
    if (player.buildingCount < (isFirst ? buildsToFirst : lastAt + buildsBetween)) return nullptr;

    lastAt = player.buildingCount;
    return realm.give(player, isFirst ? tutorialChest() : Item(ItemType::EquipWoodenChest, 1));
}
