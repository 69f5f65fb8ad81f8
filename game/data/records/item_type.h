#pragma once

#include <cstdint>
#include <string_view>

#include "engine/base/math.h"

// The kinds of items, by the numbers that the server uses.
enum class ItemType : int32_t {
    None = -1,
    Coin = 0,
    Shield = 1,
    Spins = 2,
    Star = 3,
    Attack = 4,
    Raid = 5,
    Card = 6,
    Equip = 7,
    Gem = 8,
    Box = 9,
    RandomCard = 10,  // the card drawn is its first sub-item
    DynamicCard = 11,
    WildCard = 12,
    Pet = 13,
    PetExp = 14,
    PetFoodComm = 15,
    PetFoodFree = 16,
    GiftBox = 17,
    ItemToActivity = 18,  // opens a timed event
    Token = 19,           // of the token wheel
    Token2 = 20,          // of the target shooting
    JIGSAW_TOKEN = 21,
    Treasure_Token = 22,
    WoodenChest = 100,
    GoldenChest = 101,
    MagicalChest = 102,
    SeasonalCardPack = 110,
    EquipWoodenChest = 200,
    EquipGoldenChest = 201,
    EquipMagicalChest = 202,
    QuestPayout = 300,
    QuestBonusWheel = 301,
    RandomBuilding = 400,
    PetFoodFreeAd = 500,
    SaveTheDogEnergy = 600,
    EasterEgg = 601,
    TrailWheelToken = 602,
    AdCard = 6001,
};

// How many of an item a reward shows.
enum class CountText {
    OnDemand,   // the count, and only where a screen asks for it
    Short,      // 12K
    Grouped,    // 12,000
    Plain,      // 12000
    FromTwo,    // nothing for a single one
    Times,      // x3
    PetName,    // not the count but the name of the pet
    EventName,  // the name of the event that the item opens
};

// What happens when a reward has flown in.
enum class Credit {
    None,       // it is only recorded: the server has credited it, or another message brings it
    Counter,    // the profile's counter of that type goes up
    Pet,        // a pet, its experience or its food: the pet manager's
    Card,       // only recorded, as a golden card
    EventItem,  // kept in the profile until its event starts
    Announce,   // its event hears of it
};

// How a reward is shown before it is credited.
enum class RewardEffect {
    None,    // it is passed over: neither shown nor credited
    Unseen,  // credited at once
    Burst,
    Stars,
    Egg,
    Trail,  // of the tokens of an event
    Box,
    Card,
    DynamicCard,
    WildCard,
    CardChest,
    SeasonPack,
    EquipChest,
};

// All that the game knows about one kind of item.
struct ItemKind {
    ItemType type;
    std::string_view name;
    int32_t priority;  // the higher ones are shown first
    bool mergeable;    // the counts of two rewards add up
    CountText countText;
    std::string_view sprite;  // in the common atlas, "{}" being the item's id; may be empty
    Color color;              // of its count
    Credit credit;
    RewardEffect effect = RewardEffect::None;
};

// An unknown kind has no name, and is shown by its number.
ItemKind itemKind(ItemType type);
