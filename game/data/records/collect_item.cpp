/*
 * Builds the sections of a collecting event from a JSON array, numbering them by position and
 * gathering up to three rewards of each into one list.
 */
#include "game/data/records/collect_item.h"

Shared<CollectItem> CollectItem::Parse(const Json& node, int32_t index) {
    auto section = std::make_shared<CollectItem>();
    Keys key{Source(node)};
    key("collectCount", section->collectCount);
    key("item", section->item)("item2", section->item2)("item3", section->item3);
    section->rewardIndex = index;
    // The order item, item2, item3 is kept, and gaps close up.
    for (const Shared<Item>& item : {section->item, section->item2, section->item3})
        if (item) section->items.push_back(item);
    return section;
}

List<Shared<CollectItem>> CollectItem::ParseList(const Json& array) {
    if (!array.is_array()) return nullptr;
    std::vector<Shared<CollectItem>> sections;
    // The size before the push is the index, so the first section gets 0.
    for (const Json& node : array) sections.push_back(Parse(node, static_cast<int32_t>(sections.size())));
    return sections;
}
