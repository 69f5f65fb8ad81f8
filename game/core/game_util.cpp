/*
 * Combines, orders and times rewards for the screens that show them, and lowers the frame rate on
 * small phones. Both combining methods search the result built so far for a matching entry, then
 * either add to its count or append, so first appearances set the order.
 */
#include "game/core/game_util.h"

#include <algorithm>
#include <cmath>

#include "engine/app.h"
#include "engine/base/log.h"
#include "game/core/saturate.h"
#include "services/phone.h"

List<Shared<Item>> GameUtil::mergeItems(const List<Shared<Item>>& originItems,
                                        const List<Shared<Item>>& newItems) {
    // The list is new, but it holds the same items as originItems, so a count added below shows
    // there too.
    List<Shared<Item>> merged = std::vector<Shared<Item>>(originItems.begin(), originItems.end());
    for (const auto& item : newItems) {
        if (!item || item->itemType == ItemType::Card || item->itemType == ItemType::Equip) continue;
        const bool isPuzzlePiece = item->itemType == ItemType::JIGSAW_TOKEN;
        // Puzzle pieces must match in itemId as well: ids 3 and 4 stay two entries, while two of
        // id 3 add up.
        const auto same = std::ranges::find_if(merged, [&](const auto& other) {
            return other && other->itemType == item->itemType &&
                   (!isPuzzlePiece || other->itemId == item->itemId);
        });
        if (same != merged.end() && (canMerge(item->itemType) || isPuzzlePiece))
            (*same)->itemCount = saturatedSum((*same)->itemCount, item->itemCount);
        else merged.push_back(item);
    }
    return merged;
}

List<Shared<Item>> GameUtil::joinEqual(const List<Shared<Item>>& items) {
    // Kinds with these texts don't show a count, so a sum would hide a reward; they stay separate
    // entries.
    const auto isCounted = [](ItemType type) {
        const CountText text = itemKind(type).countText;
        return text != CountText::OnDemand && text != CountText::PetName && text != CountText::EventName;
    };
    List<Shared<Item>> joined;
    for (const auto& item : items) {
        if (!item) continue;
        // Mergeable kinds match by type alone, the others need the same itemId too.
        const auto same = std::ranges::find_if(joined, [&](const auto& other) {
            return other->itemType == item->itemType &&
                   (canMerge(item->itemType) || other->itemId == item->itemId);
        });
        if (same != joined.end() && isCounted(item->itemType))
            (*same)->itemCount = saturatedSum((*same)->itemCount, item->itemCount);
        else joined.push_back(Item::copyItem(item));
    }
    return joined;
}

List<Shared<Item>>& GameUtil::sortItems(List<Shared<Item>>& items) {
    const auto priority = [](const Shared<Item>& item) { return item ? getItemPriority(item->itemType) : 0; };
    // Stable, so items of equal priority keep their order; a null item ranks as priority 0.
    std::ranges::stable_sort(items, std::greater(), priority);
    return items;
}

float GameUtil::getDiffPercentTime(float nowPercent, float lastPercent) {
    // From 0.25 to 0.5 gives 25, then (5 * 3 + 8) / 60, about 0.38 seconds. A bar that stands
    // still or falls gets 8 / 60, and the clamp keeps the root from a negative number.
    const double percent = std::max(0.0f, nowPercent - lastPercent) * 100.0;
    return static_cast<float>((std::sqrt(percent) * 3 + 8) / 60);
}

void GameUtil::setLowFrame() {
    logInfo("systemMemorySize = {}", Phone::memoryMegabytes());
    if (Phone::memoryMegabytes() <= 2047) App::setFrameRate(30);
}
