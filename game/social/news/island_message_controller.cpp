/*
 * Fills a popup with one row per island message and, when the offer applies, an item that returns
 * a raid's coins for an ad. Opening it lowers the manager's HasNewMessage flag, which the login
 * check reads before it opens this popup.
 */
#include "game/social/news/island_message_controller.h"

#include <algorithm>

#include "game/data/records/island_message.h"
#include "game/social/island_message_manager.h"
#include "game/social/news/island_message_item.h"
#include "game/store/ad_manager.h"
#include "game/ui/list_rows.h"
#include "game/ui/ui_manager.h"

REGISTER_COMPONENT(IslandMessageController);

void IslandMessageController::createAndPopup() { UIManager::Instance().Open<IslandMessageController>(); }

void IslandMessageController::Open() {
    UIPopupBase::Open();
    IslandMessageManager& manager = IslandMessageManager::Instance();
    manager.HasNewMessage = false;
    const auto& messages = manager.GetIslandMessages();
    emptyNode->setActive(messages.empty());
    for (const auto& msg : messages)
        addRow(row, *scrollView->content).getOrAdd<IslandMessageItem>().Init(*msg);

    // Only the first raid in the manager's order is considered; when it doesn't qualify, no later
    // one is tried.
    const auto raid = std::ranges::find(messages, IslandMessage::MessageType::Raid, &IslandMessage::type);
    if (raid == messages.end() || !AdManager::Instance().canReturnRaidCoinsByAd((*raid)->time)) return;
    showAdItem(true);
    adItem->Init(**raid);
    adItem->onReturned.listen(*this, [this] { showAdItem(false); });
}

// The list makes room for it.
void IslandMessageController::showAdItem(bool shown) {
    adItem->object().setActive(shown);
    const float room = adItem->object().size().y;
    // The height changes by a difference, so showing and hiding must alternate: an item 120 high
    // takes 120 off the list and later gives the same 120 back.
    listNode->setSize(listNode->size() + Vec2(0, shown ? -room : room));
}
