/*
 * Builds and runs the list from which a player picks the card that a wild card turns into.
 * initCardData flattens the card sets into rows, and the scroll view has showRow bind a cell to
 * one of them. A tap goes from the cell's signal to setSelectCard, which keeps the single selected
 * id and repaints the cells. Choosing hands that id to the confirmation popup, while leaving leads
 * to the reminder first.
 */
#include "game/cards/wild/wild_card_controller.h"

#include <fmt/format.h>

#include <algorithm>

#include "game/cards/card_screens.h"
#include "game/cards/season/season_card_activity.h"
#include "game/cards/wild/wild_card_popups.h"
#include "game/data/profile_manager.h"
#include "game/data/table_manager.h"
#include "game/ui/ui_util.h"

REGISTER_COMPONENT(WildCardCellController);
REGISTER_COMPONENT(WildCardController);

int WildCardCell::missing() const { return static_cast<int>(set->cards.size()) - held; }

void WildCardCellController::created() {
    for (const auto& card : cardItems) {
        card->setShowFlag(true);
        // The id is read at the tap, not here, because a cell's cards change with the row it
        // shows.
        card->onTap.listen(*this, [this, card] {
            if (!card->isLocked()) onCardTapped(card->getCardId());
        });
    }
}

void WildCardCellController::show(const WildCardCell& cell) {
    cardNode->setActive(!cell.isTitle());
    titleBack->object().setActive(cell.isTitle());
    for (std::size_t i = 0; i < cardItems.size(); ++i) {
        const bool isThere = i < cell.cardList.size();
        if (isThere) cardItems[i].Init(cell.cardList[i]);
        else cardItems[i].releaseTexture();
        // A slot also stays hidden when, after Init, it doesn't report the id it was given.
        cardItems[i].object().setActive(isThere && cardItems[i].getCardId() == cell.cardList[i]);
    }
    // Marks a lone card that would complete its set. With 8 of 9 cards held, missing() is 1, and
    // the mark shows if the row's single card is the unowned one.
    setCompleteImage->setActive(cell.cardList.size() == 1 && cell.missing() == 1 && !cardItems[0].Owned());
    if (cell.isTitle()) showTitle(cell);
}

void WildCardCellController::showTitle(const WildCardCell& cell) {
    titleBack->setSprite("wild_card_" + cell.set->color);
    cardPackLabel->setText(
        fmt::format("{} {}/{}", std::string(cell.set->name), cell.held, cell.set->cards.size()));
    completeLabel->setActive(cell.missing() == 0);

    // Filters a copy, so the set's own list stays whole. A complete set shows no prizes at all;
    // otherwise those that are null or have no text are dropped.
    Items prizes = cell.set->rewardItems;
    std::erase_if(prizes, [&](const auto& prize) {
        return cell.missing() == 0 || !prize || CardScreens::prizeText(*prize).empty();
    });
    for (std::size_t i = 0; i < prizeNodes.size(); ++i) {
        // Spare nodes are hidden, and prizes beyond the last node aren't shown.
        prizeNodes[i].setActive(i < prizes.size());
        if (i >= prizes.size()) continue;
        const Item& prize = *prizes[i];
        if (prize.itemType == ItemType::Pet)
            prizeIcons[i].setSprite(fmt::format("pet_egg_icon{}", prize.itemId));
        else prizeIcons[i].setSprite(UIUtil::getItemSprite(prize.itemType));
        prizeLabels[i].setText(UIUtil::getItemCountValue(prize.itemType, prize.itemCount, prize.itemId));
    }
}

void WildCardCellController::markSelected(int cardId) {
    for (std::size_t i = 0; i < cardItems.size(); ++i) {
        // A hidden slot is never marked, whatever id it still holds.
        const bool selected = cardItems[i].object().isActive() && cardItems[i].getCardId() == cardId;
        cardItems[i].showAlphaBack(selected);
        selectImages[i].setActive(selected);
    }
}

static void appendWildCardRows(std::vector<WildCardCell>& rows, const Rows<TableCardPack>& sets,
                               bool lackOnly) {
    const KProfileManager& profile = KProfileManager::Instance();
    std::vector<WildCardCell> titles;
    for (const auto& set : sets)
        if (set->unlockIslandId <= profile.IslandId())
            titles.push_back({set, static_cast<int>(std::ranges::count_if(
                                       set->cards, [&](int id) { return profile.HasCard(id); }))});
    // False sorts before true, so unfinished sets lead, and within each group the adjusted id
    // decides. Set 44 counts as 4400 and comes before 4402, which stays as it is; set 45 counts as
    // 4500 and comes after it.
    std::ranges::stable_sort(titles, {}, [](const WildCardCell& title) {
        const int64_t id = title.set->id;
        return std::pair(title.missing() == 0, id <= 4401 ? id * 100 : id);
    });

    for (const WildCardCell& title : titles) {
        if (lackOnly && title.missing() == 0) continue;
        rows.push_back(title);
        for (int listed = 0; int cardId : title.set->cards) {
            if (lackOnly && profile.HasCard(cardId)) continue;
            // Before the first, fourth and seventh listed card a copy of the title is added, and
            // the card pushed next turns that copy into a card row. Seven listed cards give rows
            // of 3, 3 and 1. Skipped cards don't count.
            if (listed++ % 3 == 0) rows.push_back(title);
            rows.back().cardList.push_back(cardId);
        }
    }
}

std::vector<WildCardCell> WildCardController::initCardData(bool lackOnly) {
    std::vector<WildCardCell> rows;
    // Each call sorts only its own sets, so the season's stay ahead of the others even when
    // complete.
    if (auto* season = SeasonCardActivity::getCurSeasonCardActivity())
        appendWildCardRows(rows, season->getCardPacks(), lackOnly);
    appendWildCardRows(rows, TableManager::GetCardPacks(), lackOnly);
    return rows;
}

Ref<WildCardController> WildCardController::createAndPopup(Shared<Item> wildCardItem) {
    // Without a wild card nothing opens and the result is null; Open dereferences the item and
    // relies on this.
    return wildCardItem ? UIManager::Instance().Open<WildCardController>(std::move(wildCardItem)) : nullptr;
}

void WildCardController::Open(Shared<Item> wildCard) {
    UIPopupBase::Open();
    wildCardItem = std::move(wildCard);
    showTimeOfWildCard(*timeLabel, *wildCardItem);
    CardScreens::showReady(*selectButton, false);
    showList();
}

void WildCardController::showList() {
    iconSelect->setActive(showLackOnly);
    cellDataItemList = initCardData(showLackOnly);
    // Heights are looked up by row index, so cellDataItemList must be filled before the view is
    // set up and must match its row count.
    tableView->heightOf = [this](int row) { return cellDataItemList[row].isTitle() ? 90.0f : 190.0f; };
    tableView->Init(rowView, static_cast<int>(cellDataItemList.size()),
                    [this](SimpleLoopScrollItem& row) { showRow(row); });
}

void WildCardController::showRow(SimpleLoopScrollItem& row) {
    auto& cell = row.object().getOrAdd<WildCardCellController>();
    // A cell can be bound again to another row. Were the old listener kept, one tap would call
    // setSelectCard twice, and the second call would undo the first.
    cell.onCardTapped.clear();
    cell.onCardTapped.listen(*this, [this](int cardId) { setSelectCard(cardId); });
    cell.show(cellDataItemList[row.Index]);
    cell.markSelected(selectCardId);
}

void WildCardController::setSelectCard(int cardId) {
    // Tapping the selected card again clears the choice; 0 means none.
    selectCardId = cardId == selectCardId ? 0 : cardId;
    CardScreens::showReady(*selectButton, selectCardId > 0);
    // This reaches the cells that exist now; those bound later are marked in showRow.
    for (auto* cell : object().allInChildren<WildCardCellController>()) cell->markSelected(selectCardId);
}

void WildCardController::onClickLackOnly() {
    showLackOnly = !showLackOnly;
    showList();
}

void WildCardController::onChoose() {
    if (selectCardId > 0) WildCardConfirmController::createAndPopup(wildCardItem, selectCardId);
}

// The chooser stays open under the reminder, which closes both when it is left.
void WildCardController::onClose() { WildCardTipController::createAndPopup(wildCardItem); }
