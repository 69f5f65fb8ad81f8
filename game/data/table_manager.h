#pragma once

#include "game/data/tables/card_tables.h"
#include "game/data/tables/equip_tables.h"
#include "game/data/tables/island_tables.h"
#include "game/data/tables/pet_tables.h"
#include "game/data/tables/rule_tables.h"
#include "game/data/tables/text_tables.h"

// The tables of the game. Each is read when it is first asked for and kept until `Release`. A table that
// isn't there reads as empty, a row as none.
class TableManager {
public:
    // Islands, as the server sent them: a later record of the same island counts
    static void AddTableIsland(Shared<TableIsland> island);
    static Shared<TableIsland> GetIslandById(int32_t id);
    static void setIslandList(List<Str> names);  // in the order of the islands
    static const List<Str>& getIslandList();
    static const Rows<TableIslandExtra>& GetIslandExtras();  // their names in the player's language
    static Shared<TableIslandExtra> GetIslandExtraById(int32_t id);
    static void ClearIslandExtra();

    // Cards: the regular ones, the wild ones and those of the season, told apart by their id
    static const Rows<TableCard>& GetCardList();
    static Shared<TableCard> GetCardById(int32_t id);
    static Shared<TableCardSpecial> GetCardSpecialById(int32_t id);
    static const Rows<TableCardPack>& GetCardPacks();
    static Shared<TableCardPack> GetCardPackById(int32_t id);
    static Shared<TableSeasonCardPackItem> getSeasonCardPackItem(int32_t id);
    static const Rows<TableCardsForChest>& getCardForChestCfg();
    static bool isRareCard(int32_t cardId);

    // Pets; their levels come from the server
    static Shared<TablePetFun> getPetFunCfg();
    static Shared<TablePetDes> getPetDesCfg(int32_t petId);
    static void loadServerPetData(const Json& map);
    static void loadServerPetDataByPet(int32_t petId, const Json& rows);
    static Shared<ServerTablePetData> getPetData(int32_t petId, int32_t level, bool needDefault = false);

    static Shared<TableEquip> getEquipCfg();
    static Shared<TableChestEquip> getChestEquipCfg();
    static Shared<TableShop> getShopCfg();
    static Shared<TableThreshold> getThresholdCfg();
    static Shared<TableFBIDs> getFBIDCfg();
    static const List<int32_t>& getQuestBonusWheelWinRates();

    // Texts
    static const Rows<TableLocale>& GetLocaleList();
    static void resetLocaleList();
    static Shared<TableGuideDialog> GetGuideDialogById(int32_t id);

    static void Release();
};
