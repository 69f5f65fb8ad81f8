#pragma once

#include "engine/base/math.h"
#include "game/data/records/item_type.h"

class Object;
struct Item;

// What a feature adds to the cells and the tip of its own kind of item. It registers that in its own source
// file; a kind without it shows its plain icon and the plain tip.
//   static const RewardExtra::For ticket{ItemType::ItemToActivity, {.picture = spinning, .tip = explain}};
struct RewardExtra {
    // Creates below the icon what shows in its place; none leaves the icon. The cell gives it its scale.
    // `fixedCardId` is the card that a dynamic card has become, or 0.
    Object* (*picture)(const Item& item, Object& icon, int fixedCardId) = nullptr;
    void (*expand)(Object& picture) = nullptr;  // a pack shows its expanded form
    // Opens in place of the reward tip of this one item.
    void (*tip)(const Item& item, Vec3 worldPos, float heightOffset, int fixedCardId) = nullptr;

    struct For {
        For(ItemType type, const RewardExtra& extra);
    };
    static RewardExtra of(ItemType type);
};
