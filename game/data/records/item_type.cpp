/*
 * Holds one constant table with a row for each known kind of item, and looks rows up by type, so
 * that showing, merging and crediting a reward can follow data instead of a switch. A row's
 * priority is usually its type number plus 100, as 101 for Shield or 200 for WoodenChest. The
 * exceptions are deliberate places in the order: the five mergeable kinds take 1000 to 1004, Box,
 * GiftBox, RandomCard and DynamicCard stand above them from 10000 down to 9700, and WildCard,
 * JIGSAW_TOKEN, ItemToActivity and RandomBuilding drop below 100. A new kind needs a row here as
 * well as its enumerator.
 */
#include "game/data/records/item_type.h"

#include <algorithm>

#include "game/core/saturate.h"

using enum ItemType;
using enum CountText;

// The default colour, used for the count of every kind except coins and spins, and for kinds that
// have no row. It has to stand before the table, as do the two below, because the rows are
// constant expressions that read it.
static constexpr Color white{};
// Channels run from 0 to 1, so the usual 0 to 255 values are divided. The divisor must stay a
// float: 253 / 255 in whole numbers would be 0 and turn the channel off, where 253 / 255.0f gives
// about 0.99.
static constexpr Color coinColor{253 / 255.0f, 223 / 255.0f, 55 / 255.0f};
// Only the Spins row uses this one.
static constexpr Color spinColor{147 / 255.0f, 236 / 255.0f, 57 / 255.0f};

// clang-format off
static constexpr ItemKind kinds[] = {
    // type             name                priority  merges  count      icon                                colour     credit             effect
    {None,              "None",                 99, false, OnDemand,  "",                                  white,     Credit::None,      RewardEffect::None},
    {Coin,              "Coin",               1003, true,  Short,     "reward_icon_coin",                  coinColor, Credit::Counter,   RewardEffect::Burst},
    {Shield,            "Shield",              101, false, OnDemand,  "",                                  white,     Credit::None,      RewardEffect::None},
    {Spins,             "Spins",              1004, true,  Grouped,   "reward_icon_energy",                spinColor, Credit::Counter,   RewardEffect::Burst},
    {Star,              "Star",                103, false, Plain,     "reward_icon_star",                  white,     Credit::Counter,   RewardEffect::Stars},
    {Attack,            "Attack",              104, false, OnDemand,  "",                                  white,     Credit::None,      RewardEffect::None},
    {Raid,              "Raid",                105, false, OnDemand,  "",                                  white,     Credit::None,      RewardEffect::None},
    {Card,              "Card",                106, false, OnDemand,  "reward_icon_common_card",           white,     Credit::None,      RewardEffect::None},
    {Equip,             "Equip",               107, false, OnDemand,  "reward_icon_common_equip",          white,     Credit::None,      RewardEffect::None},
    {Gem,               "Gem",                1000, true,  Grouped,   "reward_icon_gem",                   white,     Credit::Counter,   RewardEffect::Burst},
    {Box,               "Box",               10000, false, OnDemand,  "reward_icon_box_default",           white,     Credit::None,      RewardEffect::Box},
    {RandomCard,        "RandomCard",         9800, false, OnDemand,  "reward_icon_common_golden_card",    white,     Credit::Card,      RewardEffect::Card},
    {DynamicCard,       "DynamicCard",        9700, false, OnDemand,  "reward_icon_common_dynamic_card",   white,     Credit::None,      RewardEffect::DynamicCard},
    {WildCard,          "WildCard",             99, false, OnDemand,  "reward_icon_wild_card",             white,     Credit::None,      RewardEffect::WildCard},
    {Pet,               "Pet",                 113, false, PetName,   "reward_icon_pet",                   white,     Credit::Pet,       RewardEffect::Unseen},
    {PetExp,            "PetExp",             1002, true,  Short,     "reward_icon_exp",                   white,     Credit::Pet,       RewardEffect::Burst},
    {PetFoodComm,       "PetFoodComm",        1001, true,  Grouped,   "reward_icon_food",                  white,     Credit::Pet,       RewardEffect::Burst},
    {PetFoodFree,       "PetFoodFree",         116, false, OnDemand,  "",                                  white,     Credit::None,      RewardEffect::None},
    {GiftBox,           "GiftBox",            9900, false, OnDemand,  "reward_icon_giftbox{}",             white,     Credit::None,      RewardEffect::Box},
    {ItemToActivity,    "ItemToActivity",        9, false, EventName, "reward_icon_activity_item_default", white,     Credit::EventItem, RewardEffect::Unseen},
    {Token,             "Token",               119, false, Grouped,   "reward_icon_token",                 white,     Credit::Counter,   RewardEffect::Trail},
    {Token2,            "Token2",              120, false, Grouped,   "reward_icon_token2",                white,     Credit::Counter,   RewardEffect::Trail},
    {JIGSAW_TOKEN,      "JIGSAW_TOKEN",         90, false, FromTwo,   "reward_icon_jigsaw",                white,     Credit::None,      RewardEffect::Trail},
    {Treasure_Token,    "Treasure_Token",      122, false, FromTwo,   "reward_icon_hammer",                white,     Credit::Announce,  RewardEffect::Trail},
    {WoodenChest,       "WoodenChest",         200, false, OnDemand,  "reward_icon_cardPack1",             white,     Credit::None,      RewardEffect::CardChest},
    {GoldenChest,       "GoldenChest",         201, false, OnDemand,  "reward_icon_cardPack2",             white,     Credit::None,      RewardEffect::CardChest},
    {MagicalChest,      "MagicalChest",        202, false, OnDemand,  "reward_icon_cardPack3",             white,     Credit::None,      RewardEffect::CardChest},
    {SeasonalCardPack,  "SeasonalCardPack",    210, false, OnDemand,  "reward_icon_season_pack_default",   white,     Credit::None,      RewardEffect::SeasonPack},
    {EquipWoodenChest,  "EquipWoodenChest",    300, false, OnDemand,  "reward_icon_chest1",                white,     Credit::None,      RewardEffect::EquipChest},
    {EquipGoldenChest,  "EquipGoldenChest",    301, false, OnDemand,  "reward_icon_chest2",                white,     Credit::None,      RewardEffect::EquipChest},
    {EquipMagicalChest, "EquipMagicalChest",   302, false, OnDemand,  "reward_icon_chest3",                white,     Credit::None,      RewardEffect::EquipChest},
    {QuestPayout,       "QuestPayout",         400, false, OnDemand,  "",                                  white,     Credit::None,      RewardEffect::None},
    {QuestBonusWheel,   "QuestBonusWheel",     401, false, OnDemand,  "",                                  white,     Credit::None,      RewardEffect::None},
    {RandomBuilding,    "RandomBuilding",        8, false, OnDemand,  "reward_icon_random_building",       white,     Credit::None,      RewardEffect::Unseen},
    {PetFoodFreeAd,     "PetFoodFreeAd",       600, false, OnDemand,  "",                                  white,     Credit::None,      RewardEffect::None},
    {SaveTheDogEnergy,  "SaveTheDogEnergy",    700, false, OnDemand,  "reward_icon_dog_energy",            white,     Credit::Counter,   RewardEffect::Unseen},
    {EasterEgg,         "EasterEgg",           701, false, Times,     "reward_icon_egg{}",                 white,     Credit::None,      RewardEffect::Egg},
    {TrailWheelToken,   "TrailWheelToken",     702, false, Grouped,   "reward_icon_trail_token",           white,     Credit::Announce,  RewardEffect::Trail},
    {AdCard,            "AdCard",             6101, false, OnDemand,  "",                                  white,     Credit::None,      RewardEffect::None},
};
// clang-format on

ItemKind itemKind(ItemType type) {
    // Searches by the type field and not by position, since the type numbers have gaps, such as
    // from 22 to 100, and start at -1. The rows may therefore stand in any order, but a type
    // should have just one: the first match wins and a second row would never be reached. With
    // some forty rows a linear search is cheap.
    const auto* kind = std::ranges::find(kinds, type, &ItemKind::type);
    // The end pointer is no row and must not be read, hence the test. The row is returned as a
    // copy, and its texts are views of string literals, which last as long as the program, so a
    // caller may keep them.
    if (kind != std::end(kinds)) return *kind;
    return {type,  "",          saturatedSum(static_cast<int32_t>(type), 100), false, OnDemand, "",
            white, Credit::None};
}
