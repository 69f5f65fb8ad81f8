/*
 * Shows the player's friends, narrows them by a typed name and passes the selected one on to
 * CardChooseController. Open draws an empty list at once and starts loadFriends, which fills it
 * when the friends arrive. Every search rebuilds showList from friendsList, and both searches and
 * selections end in refreshUI. The popup closes itself on CardRefresh, which the next step
 * triggers after sending.
 */
#include "game/cards/sending/card_send_controller.h"

#include "engine/base/log.h"
#include "game/cards/card_screens.h"
#include "game/cards/season/season_card_activity.h"
#include "game/cards/sending/card_choose_controller.h"
#include "game/cards/views/card_tips.h"
#include "game/core/event_manager.h"
#include "game/social/facebook_manager.h"
#include "game/social/gifts_manager.h"
#include "game/ui/locale/locale_manager.h"

REGISTER_COMPONENT(CardSendCellController);
REGISTER_COMPONENT(CardSendController);

void CardSendCellController::show(Shared<KPlayer> player, bool isSelect) {
    // Rows are redrawn at each selection, so the avatar is set up again only if the row now shows
    // another friend.
    if (player != friendData) avatar->Init(player);
    friendData = std::move(player);
    nameLabel->setText(friendData->name);
    selectImg->setActive(isSelect);
}

void CardSendCellController::onSelect() {
    if (auto* picker = object().inParents<CardSendController>()) picker->onChangeSelect(friendData);
}

void CardSendController::createAndPopup(int cardId) {
    UIManager::Instance().Open<CardSendController>(cardId);
}

void CardSendController::Open(int cardId) {
    UIPopupBase::Open();
    selectCardId = cardId;
    EventManager::Instance().AddListener(EventKeys::CardRefresh, {this, &UIPopupBase::Close});
    nameInput->placeholder = LocaleManager::L(EnumTextKey::card_search_friend);
    nameInput->setText("");
    nameInput->onEnd.listen(*this, [this](const std::string& text) { onEndEdit(text); });
    tableView->Init(rowView, 0, [this](SimpleLoopScrollItem& row) {
        const Shared<KPlayer>& player = showList[row.Index];
        row.object().getOrAdd<CardSendCellController>().show(player, player == selectFriend);
    });
    refreshUI();
    run(*this, loadFriends());
}

Flow<> CardSendController::loadFriends() {
    // Awaited before the friends, so the day's count is there before anyone can be selected and
    // onSelect compares it.
    co_await GiftsManager::Instance().initCardSentCount();
    friendsList = co_await FacebookManager::Instance().getFriendList();
    // The search and the rows use each player without a null check.
    std::erase(friendsList, nullptr);
    hasFriendList = true;
    // Applies what was typed while the list was loading.
    onEndEdit(nameInput->text());
}

void CardSendController::onEndEdit(std::string_view text) {
    while (text.starts_with(' ')) text.remove_prefix(1);
    while (text.ends_with(' ')) text.remove_suffix(1);
    logInfo("searchTxt = {}", text);
    // The new search might hide the selected friend, and the button would then act on someone out
    // of sight.
    selectFriend = nullptr;
    showList = friendsList;
    // A plain match of case anywhere in the name: "ann" finds "Joanna" but not "Ann". An empty
    // text keeps everyone.
    std::erase_if(showList, [&](const auto& player) { return player->name.find(text) == std::string::npos; });
    refreshUI();
    tableView->ScrollTo(0);
}

void CardSendController::onChangeSelect(Shared<KPlayer> player) {
    selectFriend = std::move(player);
    refreshUI();
}

void CardSendController::refreshUI() {
    tableView->SetItemCount(static_cast<int>(showList.size()));
    // Until the friends have loaded, an empty list doesn't mean that there are none.
    emptyNode->setActive(hasFriendList && showList.empty());
    CardScreens::showReady(*selectBtn, selectFriend != nullptr);
}

void CardSendController::onSelect() {
    if (!selectFriend) return;
    const Vec3 button = selectBtn->object().worldPosition();
    // The day's limit is checked before the season rule, so when both apply the tip is about the
    // limit. The card picker opens only if neither does.
    if (GiftsManager::Instance().CardSentCount >= CardChooseController::maxSendCard)
        CardMoveTipsController::createAndPopup(LocaleManager::L(EnumTextKey::card_send_limit2),
                                               button + Vec3(0, 0.5f, 0), CardMoveTipsController::Above);
    else if (TableCard::isOfSeason(selectCardId) &&
             !CardChooseController::canSendSeasonCard(selectFriend->islandId))
        CardMoveTipsController::createAndPopup(LocaleManager::L(EnumTextKey::cardsend_tips6),
                                               button - Vec3(0, 0.25f, 0), CardMoveTipsController::Below);
    else CardChooseController::createAndPopup(selectFriend->_id, selectCardId, selectFriend->islandId);
}
