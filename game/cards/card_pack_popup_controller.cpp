/*
 * Runs the album popup from opening to the checks that follow it. Opening registers the listeners,
 * lays out the list and starts a flow that may offer a wild card and then point at the chest
 * button. The list is laid out again when a season is joined or ends, so showSets has to replace
 * what an earlier call left behind. A finished trade closes the album through the same Close as
 * the player does, but suppresses the checks that HideOver would start.
 */
#include "game/cards/card_pack_popup_controller.h"

#include "engine/base/log.h"
#include "game/activities/boosts/card_set_boost_activity.h"
#include "game/cards/album/card_help_popups.h"
#include "game/cards/album/card_pack_item.h"
#include "game/cards/card_manager.h"
#include "game/cards/season/expired_albums.h"
#include "game/cards/season/season_album.h"
#include "game/cards/season/season_card_activity.h"
#include "game/cards/trade/card_for_chest_buy_controller.h"
#include "game/cards/wild/wild_card_controller.h"
#include "game/core/device_helper.h"
#include "game/core/event_manager.h"
#include "game/core/event_params.h"
#include "game/data/records/activity_type.h"
#include "game/data/table_manager.h"
#include "game/flow/check_manager.h"
#include "game/flow/popup_turn.h"
#include "game/store/store_controller.h"
#include "game/store/store_manager.h"
#include "game/ui/guide/guide_util.h"
#include "game/ui/guide/ui_guider.h"
#include "game/ui/list_rows.h"
#include "game/ui/locale/locale_manager.h"
#include "game/ui/ui_manager.h"

REGISTER_COMPONENT(CardPackPopupController);

void CardPackPopupController::createAndPopup() { UIManager::Instance().Open<CardPackPopupController>(); }

CardPackPopupController::CardPackPopupController()
    : onClickAlbum(this, "onClickAlbum", SeasonCardAlbumController::createAndPopup),
      onClickChest(this, "onClickChest", CardForChestBuyController::createAndPopup),
      onInfo(this, "OnInfo", [] { UIManager::Instance().Open<CardInfoPopupController>(); }),
      onStore(this, "OnStore", [this] { OnStore(); }) {}

void CardPackPopupController::Open() {
    UIPopupBase::Open();
    EventManager::Instance().AddListener(EventKeys::CardTradeOver,
                                         {this, &CardPackPopupController::onTradeOver});
    // Close pops this scene again, so the two calls must stay paired.
    StoreManager::Instance().pushLogicScene(StoreManager::LogicScene::card);
    if (DeviceHelper::Instance().IsPad()) {
        // The scale shrinks the book both ways, and dividing the height by it makes up for that: a
        // height of 770 becomes 1000, which is drawn as 770 again. The width does end up narrower.
        constexpr float padScale = 0.77f;
        book->setScale(padScale);
        book->setSize(book->size() / Vec2(1, padScale));
    }
    // Must be read before showSets, which overwrites the list's padding. Later calls need the
    // original value once there is no season panel.
    paddingWithoutSeason = tableView->paddingTop;
    EventManager::Instance().AddListener(EventKeys::JoinSeasonCard,
                                         {this, &CardPackPopupController::showSets});
    EventManager::Instance().AddListener(EventKeys::ActivityEnd,
                                         {this, &CardPackPopupController::onActivityEnd});
    showSets();
    run(*this, welcome());

    const int boost = CardSetBoostActivity::getCardSetBoostPercent();
    cardSetBoostNode->setActive(boost > 0);
    cardSetExtraLabel->setText(LocaleManager::LFormat(EnumTextKey::set_boost_icon, boost));

    chestRedDot->SetNum(CardManager::Instance().getCardChestRedDot());
    CardManager::Instance().showChestOnce = true;
    EventManager::Instance().TriggerEvent(EventKeys::EnterCardPack);
}

// Safe to call repeatedly, since it drops the old panel and sets the padding and row count afresh.
// If the sets are missing it returns before changing anything, so an earlier layout stays.
void CardPackPopupController::showSets() {
    constexpr float setRowHeight = 286, panelRowHeight = 130;
    const auto& sets = TableManager::GetCardPacks();
    if (sets.missing()) return logError("[CardPackPopupController] Cannot get card pack config.");
    // The cells share this store of pictures, and each new layout starts with a fresh one.
    pictures = std::make_shared<CardSetPictures>();
    SeasonCardActivity* season = SeasonCardActivity::getCurSeasonCardActivity();
    albumNode->setActive(season);
    // Without this, the panel of the previous layout would remain beside the new one.
    if (seasonCardPanel) seasonCardPanel->object().destroy();
    seasonCardPanel =
        season ? SeasonCardPanelController::createPanel(object(), season->shared_from_this()) : nullptr;
    tableView->paddingTop =
        seasonCardPanel ? static_cast<float>(seasonCardPanel->paddingTop()) : paddingWithoutSeason;

    // The panel's rows come first and are lower. With a panel of 2 cells and 9 sets there are 2 +
    // 3 = 5 rows: rows 0 and 1 are 130 high, rows 2 to 4 are 286.
    tableView->heightOf = [this](int row) { return row < panelRows() ? panelRowHeight : setRowHeight; };
    tableView->Init(rowView, panelRows() + rowsFor(sets.size(), 3),
                    [this](SimpleLoopScrollItem& row) { showRow(row); });
}

void CardPackPopupController::onActivityEnd(const ActivityIdParam& event) {
    // The end of another kind of activity changes nothing in this list.
    if (event.activityType == ActivityType::SEASON_CARD) showSets();
}

int CardPackPopupController::panelRows() const { return seasonCardPanel ? seasonCardPanel->cellCount() : 0; }

// The season's panel hangs on the last of the rows that are left empty for it.
void CardPackPopupController::showRow(SimpleLoopScrollItem& row) {
    // Negative for the panel's rows: with 2 of them, rows 0 and 1 give -2 and -1, and row 2 gives
    // set row 0.
    const int setRow = row.Index - panelRows();
    // Row objects are reused while scrolling. One that carried the panel and now stands for a
    // different row must hide it, or the panel would show up among the sets.
    if (seasonCardPanel && setRow == -1) seasonCardPanel->resetParent(row.object(), false);
    else if (seasonCardPanel && seasonCardPanel->object().parent() == &row.object()) seasonCardPanel->hide();

    showCells<CardPackItem>(
        row.object(), setRow, TableManager::GetCardPacks(),
        [this](CardPackItem& cell, const auto& set) { cell.setDataSource(pictures, set); });
}

// What comes with the album, in this order. The prize of a set may lie over it already, and goes first.
Flow<> CardPackPopupController::welcome() {
    // Awaited first, so the tutorial can't start until the wild card popup has closed or there was
    // none to offer.
    co_await offerWildCard();
    while (animPlaying) co_await nextFrame();  // the tutorial points at a button that stands still
    const Turn turn = co_await nextTurn(*this);
    guideToTrade();
}

Flow<> CardPackPopupController::offerWildCard() {
    const Items wildCards = CardManager::Instance().getWildCardList();
    if (wildCards.empty()) co_return;
    Hold untouchable = UIManager::Instance().LockTouches();
    co_await seconds(0.5);
    // Released by hand before the wait for a turn. Left to the end of the scope, the lock would
    // last while the popup is open and the player couldn't use it.
    untouchable.release();
    // Held until the popup has closed, and given up before welcome asks for a turn of its own.
    const Turn turn = co_await nextTurn(*this);
    co_await closed(WildCardController::createAndPopup(wildCards.front()));
}

void CardPackPopupController::guideToTrade() {
    // Runs once, and not before the step that unlocks the chests is finished.
    if (!GuideUtil::IsGuideFinished(GuideStep::CardForChestUnlock) ||
        GuideUtil::IsGuideFinished(GuideStep::CardForChestEntrance))
        return;
    // Recorded before the pointer appears, so leaving the album midway doesn't bring the tutorial
    // back next time.
    GuideUtil::SetGuideFinished(GuideStep::CardForChestEntrance);
    // A touch elsewhere doesn't dismiss the pointer, so the callback has to hide it before it
    // opens the chests.
    UIGuider::Instance().GuideCircle(GuideSpot(cardForChestNode->worldPosition(), {1.2f, 1.2f}),
                                     {.pointer = GuidePointer::Hand, .scale = 0.7f, .touchToHide = false},
                                     [] {
                                         UIGuider::Instance().Hide();
                                         CardForChestBuyController::createAndPopup();
                                     });
}

void CardPackPopupController::OnStore() {
    // The album may be gone when the store calls back, so it is held by a Ref and tested rather
    // than captured as a bare this.
    StoreController::createAndPopup(StoreController::OpenType::CardChests, [album = Ref<UIBase>(this)] {
        if (album) album->Close();
    });
}

void CardPackPopupController::onTradeOver() {
    // Set before Close, because HideOver reads it once the popup is hidden.
    ignoreShowCardGroup = true;
    Close();
}

void CardPackPopupController::Close() {
    // A second call must not pop a scene that belongs to another screen.
    if (IsClosing()) return;
    StoreManager::Instance().popLogicScene();
    UIPopupBase::Close();
}

void CardPackPopupController::HideOver() {
    UIPopupBase::HideOver();
    // The exchange also sets the flag, so the checks run at most once per popup, and not at all
    // after a trade.
    if (std::exchange(ignoreShowCardGroup, true)) return;
    CheckManager::Instance().checkPopCardGroup();
    CheckManager::Instance().battlePassShowValueChanged();
}
