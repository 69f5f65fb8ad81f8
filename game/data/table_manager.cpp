/*
 * Keeps the game's tables in one shared object and answers lookups by id. Islands and pet levels
 * are pushed in from the login reply, while the other tables are loaded by the first getter that
 * needs them. Card and pack lookups pass ids in the season's ranges on to SeasonCardActivity. The
 * island list has to be set before the island extras are first asked for, because parsing the
 * extras reads that list.
 */
#include "game/data/table_manager.h"

#include <algorithm>

#include "game/cards/season/season_card_activity.h"
#include "game/core/login_order.h"
#include "game/core/release_order.h"
#include "game/net/messages/login.h"

// The island in the reply is added to those already held, whereas the list of names replaces the
// former one.
static const AtLogin islands{LoginStep::IslandTables, [](const S2CLogin& reply) {
                                 TableManager::AddTableIsland(reply.islandConfig);
                                 TableManager::setIslandList(reply.islandList);
                             }};
static const AtLogin petLevels{LoginStep::PetLevels, [](const S2CLogin& reply) {
                                   TableManager::loadServerPetData(reply.petLevelConfigMap);
                               }};
static const ReleasedAtRestart tablesAtRestart{ReleaseStep::Tables, TableManager::Release};

namespace {

struct Tables {
    Rows<TableIsland> islands;
    List<Str> islandList;
    Rows<TableIslandExtra> islandExtras;
    Rows<TableCard> cards;
    Rows<TableCardSpecial> cardSpecials;
    Rows<TableCardPack> cardPacks;
    Shared<TableSeasonCardPackIcon> seasonCardPackIcons;
    Rows<TableCardsForChest> cardsForChest;
    Shared<TableRareCardList> rareCards;
    Shared<TablePetFun> petFun;
    Rows<TablePetDes> petDes;
    std::map<int32_t, Rows<ServerTablePetData>> petDatas;
    Shared<TableEquip> equip;
    Shared<TableChestEquip> chestEquip;
    Shared<TableShop> shop;
    Shared<TableThreshold> threshold;
    Shared<TableFBIDs> fbIds;
    Shared<TableQuestBonusWheel> questBonusWheel;
    Rows<TableLocale> locales;
    Rows<TableGuideDialog> guideDialogs;
} tables;

// A load that yields null is not remembered, so the next call tries again. The result refers to
// the cached pointer itself and changes when that is reset.
template <class Table>
const Shared<Table>& loaded(Shared<Table>& table, Shared<Table> (*load)() = Table::LoadTables) {
    if (!table) table = load();
    return table;
}
// Missing differs from empty here: a table that was read but has no rows is kept, while a missing
// one is loaded again at the next call.
template <class Row>
const Rows<Row>& loaded(Rows<Row>& rows) {
    if (rows.missing()) rows = Row::LoadTables();
    return rows;
}

// Searches from the front, so the first of several rows with the same key wins. Every row up to
// the match is dereferenced and must not be null. The key member can be swapped, as for pets,
// which are found by petId or level.
template <class Row>
Shared<Row> rowOf(const Rows<Row>& rows, int32_t id, int32_t Row::*key = &Row::id) {
    const auto found = std::ranges::find(rows, id, [&](const Shared<Row>& row) { return (*row).*key; });
    return found == rows.end() ? nullptr : *found;
}

bool isBetween(int32_t first, int32_t id, int32_t last) { return first <= id && id <= last; }

}  // namespace

void TableManager::AddTableIsland(Shared<TableIsland> island) {
    if (island) tables.islands.push_back(std::move(island));
}

Shared<TableIsland> TableManager::GetIslandById(int32_t id) {
    // Searches from the back because AddTableIsland appends without removing an older record of
    // the same id.
    const auto found = std::find_if(tables.islands.rbegin(), tables.islands.rend(),
                                    [&](const auto& island) { return island->id == id; });
    return found == tables.islands.rend() ? nullptr : *found;
}

void TableManager::setIslandList(List<Str> names) { tables.islandList = std::move(names); }
const List<Str>& TableManager::getIslandList() { return tables.islandList; }

const Rows<TableIslandExtra>& TableManager::GetIslandExtras() { return loaded(tables.islandExtras); }
Shared<TableIslandExtra> TableManager::GetIslandExtraById(int32_t id) { return rowOf(GetIslandExtras(), id); }
// Makes the rows missing again, so the next getter parses them anew with the island list and
// language of that time.
void TableManager::ClearIslandExtra() { tables.islandExtras = nullptr; }

const Rows<TableCard>& TableManager::GetCardList() { return loaded(tables.cards); }

// The id alone decides the source: 99 is looked up among the special cards, 100 among the regular
// ones and 7001 in the season's.
Shared<TableCard> TableManager::GetCardById(int32_t id) {
    if (id < 100) return GetCardSpecialById(id);
    if (TableCard::isOfSeason(id)) return SeasonCardActivity::getCardById(id);
    return rowOf(GetCardList(), id);
}

Shared<TableCardSpecial> TableManager::GetCardSpecialById(int32_t id) {
    if (id > 99) return nullptr;
    return rowOf<TableCardSpecial>(loaded(tables.cardSpecials), id);
}

const Rows<TableCardPack>& TableManager::GetCardPacks() { return loaded(tables.cardPacks); }

Shared<TableCardPack> TableManager::GetCardPackById(int32_t id) {
    // The range starts at 70 because a card's set is its id / 100, and the first season card,
    // 7001, gives 70.
    if (isBetween(70, id, 4400)) return SeasonCardActivity::getCardPackById(id);
    return rowOf(GetCardPacks(), id);
}

Shared<TableSeasonCardPackItem> TableManager::getSeasonCardPackItem(int32_t id) {
    const auto& icons = loaded(tables.seasonCardPackIcons, TableSeasonCardPackIcon::LoadTable);
    if (!icons) return nullptr;
    // Uses find rather than the index operator, which would insert a null entry for an unknown id.
    const auto found = icons->tableSeasonCardPackItems.find(id);
    return found == icons->tableSeasonCardPackItems.end() ? nullptr : found->second;
}

const Rows<TableCardsForChest>& TableManager::getCardForChestCfg() { return loaded(tables.cardsForChest); }

bool TableManager::isRareCard(int32_t cardId) {
    const auto& rareCards = loaded(tables.rareCards);
    return rareCards && rareCards->isRareCard(cardId);
}

Shared<TablePetFun> TableManager::getPetFunCfg() { return loaded(tables.petFun); }
Shared<TablePetDes> TableManager::getPetDesCfg(int32_t petId) {
    return rowOf(loaded(tables.petDes), petId, &TablePetDes::petId);
}

void TableManager::loadServerPetData(const Json& map) {
    if (!map.is_object()) return;
    for (const auto& [name, rows] : map.items()) {
        int32_t petId;
        if (!readNumber(name, petId)) continue;
        // Needed because loadServerPetDataByPet appends: without it a second login would double
        // the rows. Pets that the map doesn't name keep their levels.
        tables.petDatas[petId].clear();
        loadServerPetDataByPet(petId, rows);
    }
}

void TableManager::loadServerPetDataByPet(int32_t petId, const Json& rows) {
    if (!rows.is_array()) return;
    auto& levels = tables.petDatas[petId];
    for (const Json& row : rows) levels.push_back(ServerTablePetData::Parse(petId, row));
}

// With rows for levels 1 to 3, asking for level 5 gives null, or the row added last if needDefault
// is set. A level of 0 or less, or an unknown pet, gives null either way.
Shared<ServerTablePetData> TableManager::getPetData(int32_t petId, int32_t level, bool needDefault) {
    const auto pet = tables.petDatas.find(petId);
    if (level <= 0 || pet == tables.petDatas.end()) return nullptr;
    if (auto row = rowOf(pet->second, level, &ServerTablePetData::level)) return row;
    return needDefault && !pet->second.empty() ? pet->second.back() : nullptr;
}

Shared<TableEquip> TableManager::getEquipCfg() { return loaded(tables.equip); }
Shared<TableChestEquip> TableManager::getChestEquipCfg() { return loaded(tables.chestEquip); }
Shared<TableShop> TableManager::getShopCfg() { return loaded(tables.shop); }
Shared<TableThreshold> TableManager::getThresholdCfg() { return loaded(tables.threshold); }
Shared<TableFBIDs> TableManager::getFBIDCfg() { return loaded(tables.fbIds); }

const List<int32_t>& TableManager::getQuestBonusWheelWinRates() {
    // Static so that the returned reference stays valid when there is no table.
    static const List<int32_t> none;
    const auto& wheel = loaded(tables.questBonusWheel);
    return wheel ? wheel->getWinRates() : none;
}

const Rows<TableLocale>& TableManager::GetLocaleList() { return loaded(tables.locales); }
void TableManager::resetLocaleList() { tables.locales = nullptr; }
Shared<TableGuideDialog> TableManager::GetGuideDialogById(int32_t id) {
    return rowOf(loaded(tables.guideDialogs), id);
}

// References handed out by the getters see the emptied tables after this, while shared pointers
// copied earlier keep their rows alive. Islands and pet levels don't come back by themselves: they
// have to be supplied again, as at login.
void TableManager::Release() { tables = {}; }
