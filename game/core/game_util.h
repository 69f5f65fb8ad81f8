#pragma once

#include <string>

#include "game/data/records/item.h"

// One notification that the phone shows while the game is closed.
struct LocalNotification {
    std::string notifyId;
    int32_t notifySeconds = 0;  // from now
    std::string title;
    std::string content;
};

// Rules that several reward screens share.
class GameUtil {
public:
    static bool canMerge(ItemType itemType) { return itemKind(itemType).mergeable; }
    // One list to show: equal kinds add up into the first item of that kind, cards and equipment are left
    // out.
    static List<Shared<Item>> mergeItems(const List<Shared<Item>>& originItems,
                                         const List<Shared<Item>>& newItems);
    // The same rewards with equal ones as one entry: whatever shows its count adds up, and nothing is left out.
    static List<Shared<Item>> joinEqual(const List<Shared<Item>>& items);
    static int32_t getItemPriority(ItemType itemType) { return itemKind(itemType).priority; }
    static List<Shared<Item>>& sortItems(List<Shared<Item>>& items);  // the most precious first

    static float getDiffPercentTime(float nowPercent, float lastPercent);  // for a bar to fill, in seconds
    static void setLowFrame();  // fewer frames on phones with little memory
};
