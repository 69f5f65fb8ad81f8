/*
 * Shows a season's album at three depths: a banner panel, a popup with the season's sets, and a
 * popup with the cards of one set. A tap at one depth opens the next and passes on the same shared
 * SeasonCardActivity, together with the expired flag. That flag decides whether a popup closes by
 * itself when the season ends. The panel and the sets popup share the helpers that fill in
 * progress, time left and info.
 */
#include "game/cards/season/season_album.h"

#include <algorithm>

#include "engine/base/log.h"
#include "game/activities/activity_screens.h"
#include "game/cards/card_manager.h"
#include "game/cards/card_screens.h"
#include "game/cards/season/season_card_activity.h"
#include "game/cards/season/season_notices.h"
#include "game/content/res_manager.h"
#include "game/core/event_manager.h"
#include "game/core/util.h"
#include "game/rewards/cells/reward_item_controller.h"
#include "game/ui/list_rows.h"
#include "game/ui/locale/locale_manager.h"

static void showSeasonProgress(SeasonSummaryHelper& view, SeasonCardActivity& season) {
    const int held = season.countHeldCards(), all = static_cast<int>(season.getCards().size());
    CardScreens::showProgress(*view.progressImage, *view.progressLabel, held, all);
    // The panel's refresh comes here again and again, so the old reward goes first, or the icons
    // would pile up.
    view.rewardNode->destroyChildren();
    // Without held > 0, a season whose cards aren't loaded would have 0 of 0 and count as
    // complete. A complete season shows no reward, and its bar moves to x 0 at the same height.
    if (held > 0 && held == all) {
        view.progressLabel->setText(LocaleManager::L(EnumTextKey::card_pack_completed));
        Object& bar = *view.progressLabel->object().parent();
        bar.setPosition({0, bar.position().y, 0});
    } else if (!season.getCompletedRewards().empty()) {
        RewardItemController::createRewardItem(*view.rewardNode, season.getCompletedRewards().front());
    }
}

static void showSeasonTimeAndInfo(SeasonSummaryHelper& view, const Shared<SeasonCardActivity>& season) {
    // The timer and the listener each hold a share of the season, so the object lives on for them
    // even if its other owners let go.
    everySecond(view, [&view, season] { view.timeLabel->setText(season->getLeftTimeInStr()); });
    view.infoEvent.listen(
        view, [season] { SeasonCardDesPopController::createAndPopup(season->getInfoPopPrefab()); });
}

static void closeAtTheEnd(UIPopupBase& popup, const Shared<SeasonCardActivity>& season) {
    everySecond(popup, [&popup, season] {
        if (!season->isOpen()) popup.delayClose();
    });
}

Ref<SeasonCardPanelController> SeasonCardPanelController::createPanel(Object& parent,
                                                                      Shared<SeasonCardActivity> season) {
    const auto prefab = ResManager::Instance().LoadActivityPrefab(season->getActivityName(), "CardPackPanel");
    if (!prefab) return nullptr;
    auto& panel = prefab->instantiate(&parent).add<SeasonCardPanelController>();
    panel.init(std::move(season));
    panel.hide();
    return panel;
}

void SeasonCardPanelController::init(Shared<SeasonCardActivity> season) {
    seasonCardActivity = std::move(season);
    UIManager::AddButtonClickSound(object());
    showSeasonTimeAndInfo(view(), seasonCardActivity);
    view().clickEvent.listen(*this, [this] {
        SeasonCardPackPopController::createAndPopup(seasonCardActivity, false);
        // This hides the dot just for now: the next refresh counts again, and shows it if a set
        // still has new cards.
        view().redDot->setActive(false);
    });
    // The listener covers only later changes, so refresh is also called once below for the first
    // state.
    EventManager::Instance().AddListener(EventKeys::OnWildCardEvent,
                                         {this, &SeasonCardPanelController::refresh});
    refresh();
}

void SeasonCardPanelController::refresh() {
    showSeasonProgress(view(), *seasonCardActivity);
    // Counts sets, not cards: with 3 new cards in one set, 2 in another and none in a third, the
    // label says 2.
    const auto setsWithNews = std::ranges::count_if(seasonCardActivity->getCardPacks(), [](const auto& set) {
        return CardManager::Instance().getCardPackNew(set->id) > 0;
    });
    view().redDot->setActive(setsWithNews > 0);
    view().newLabel->setText(std::to_string(setsWithNews));
}

void SeasonCardPanelController::resetParent(Object& parent, bool top) {
    object().setParent(&parent);
    // The reset must come between the new parent and the position, or it would wipe out the offset
    // set below. The last line ends the hiding that createPanel began.
    object().resetTransform();
    object().setPosition({0, top ? view().topOffsetY.get() : view().bottomOffsetY.get(), 0});
    object().setActive(true);
}

void SeasonCardPackPopController::createAndPopup(Shared<SeasonCardActivity> season, bool expired) {
    openActivityScreen<SeasonCardPackPopController>(season->getPackPopPrefab(), season, expired);
}

void SeasonCardPackPopController::Open(Shared<SeasonCardActivity> season, bool expired) {
    UIPopupBase::Open();
    auto& view = object().getOrAdd<SeasonCardPackPopHelper>();
    view.closeEvent.listen(*this, [this] { Close(); });
    showSeasonProgress(view, *season);
    showSeasonTimeAndInfo(view, season);
    CardScreens::showSetBoost(*view.cardSetBoostNode, *view.cardSetPercent);
    // showSetBoost has already run, so hiding the node here has the last word for a past season.
    // Such a season isn't watched either, because closeAtTheEnd closes the popup of a season that
    // isn't open.
    if (expired) view.cardSetBoostNode->setActive(false);
    else closeAtTheEnd(*this, season);

    const Rows<TableCardPack>& sets = season->getCardPacks();
    // The popup stays open in this case, with its progress and time but without sets.
    if (sets.missing()) return logError("[SeasonCardPackPopController] Cannot get card pack config.");
    const auto pictures = std::make_shared<CardSetPictures>();
    const auto showSet = [&](SeasonCardPackItemHelper& holder, const Shared<TableCardPack>& set) {
        auto& cell = holder.object().add<SeasonCardPackItemController>();
        // hasCard reads season_, so the season has to be there before the cell gets its set and
        // may ask about cards.
        cell.setSeason(season, expired);
        cell.setDataSource(pictures, set);
        // Null prizes are skipped, and a set without spins shows 0.
        const auto spins = std::ranges::find_if(
            set->rewardItems, [](const auto& prize) { return prize && prize->itemType == ItemType::Spins; });
        holder.spinLabel->setText(
            Util::formatNumber(spins == set->rewardItems.end() ? 0 : (*spins)->itemCount));
    };
    // Three sets go in a row, so 7 sets take 3 rows. If there is just one row, the book gets
    // shorter by that row's height: 900 with a row of 300 becomes 600.
    const int rows = rowsFor(sets.size(), 3);
    for (int index = 0; index < rows; ++index) {
        Object& row = addRow(view.cellPrefab, *view.tableView->content);
        showCells<SeasonCardPackItemHelper>(row, index, sets, showSet);
        if (rows == 1) view.book->setSize(view.book->size() - Vec2(0, row.size().y));
    }
}

void SeasonCardPackItemController::setSeason(Shared<SeasonCardActivity> season, bool expired) {
    season_ = std::move(season);
    expired_ = expired;
}

// The season counts by its own collection if it has one, so a past album shows what was held then
// and not what the profile says.
bool SeasonCardPackItemController::hasCard(int cardId) const { return season_->hasCard(cardId); }

void SeasonCardPackItemController::openSet() const {
    SeasonCardPopController::createAndPopup(season_, data, expired_);
}

void SeasonCardPopController::createAndPopup(Shared<SeasonCardActivity> season, Shared<TableCardPack> set,
                                             bool expired) {
    // A null set opens nothing.
    if (set) openActivityScreen<SeasonCardPopController>(season->getCardPopPrefab(), season, set, expired);
}

void SeasonCardPopController::Open(Shared<SeasonCardActivity> season, Shared<TableCardPack> set,
                                   bool expired) {
    // pastSeason is set only for a past season; a running one gets the closing watch instead.
    if (expired) pastSeason = season;
    else closeAtTheEnd(*this, season);
    OpenAmong(season->getCardPacks(), std::move(set));
}
