/*
 * Draws a set's cell from its table row and the player's profile, and keeps it current through
 * events. setDataSource fills everything once; after that a wild card event refreshes the progress
 * and the closing of a set's screen refreshes the count of new cards. Covers come from a
 * CardSetPictures that several cells can share. Subclasses can change what counts as held and what
 * a tap opens.
 */
#include "game/cards/album/card_pack_item.h"

#include <algorithm>

#include "engine/assets/texture.h"
#include "game/cards/album/card_popup_controller.h"
#include "game/cards/card_manager.h"
#include "game/cards/card_screens.h"
#include "game/cards/sending/golden_card_trade_activity.h"
#include "game/content/res_util.h"
#include "game/core/event_manager.h"
#include "game/data/profile_manager.h"
#include "game/data/tables/card_tables.h"
#include "game/ui/locale/locale_manager.h"

REGISTER_COMPONENT(CardSetCellHelper);
REGISTER_COMPONENT(CardPackItem);

Ref<Sprite> CardSetPictures::of(int setId) {
    // The entry is made even if there is no file yet, but stays empty, so a later call tries again
    // once the cover is there.
    Picture& picture = pictures_[setId];
    if (picture.sprite) return picture.sprite.get();
    const Files::Path file = ResUtil::CacheFile(CardManager::GetCardPackImageSubPath(setId));
    if (Files::exists(file)) picture.texture = decodeAside(Files::read(file).value_or(""), file.filename());
    // The sprite is built on the texture that the same Picture owns. It is declared after the
    // texture and so is destroyed before it.
    if (picture.texture) picture.sprite = Sprite::of(picture.texture.get());
    return picture.sprite.get();
}

void CardPackItem::created() {
    view().clickEvent.listen(*this, [this] { OnClick(); });
    // These events can arrive before a set is given, which is why both handlers test data.
    EventManager::Instance().AddListener(EventKeys::OnWildCardEvent, {this, &CardPackItem::RefreshProgress});
    EventManager::Instance().AddListener(EventKeys::OnCloseCardPop, {this, &CardPackItem::refreshNewCount});
}

void CardPackItem::Init(Shared<TableCardPack> set) {
    if (set) setDataSource(std::make_shared<CardSetPictures>(), std::move(set));
}

void CardPackItem::setDataSource(std::shared_ptr<CardSetPictures> pictures, Shared<TableCardPack> set) {
    pictures_ = std::move(pictures);
    // Has to come before the lines below, since unlocked() and the refreshes read it. The set must
    // not be null here; Init filters that out.
    data = std::move(set);
    view().nameText->object().setActive(unlocked());
    view().nameText->setText(data->name);
    view().lockObj->setActive(!unlocked());
    view().lockText->setText(LocaleManager::LFormat(EnumTextKey::card_unlock_island, data->unlockIslandId));
    RefreshIcon();
    RefreshProgress();
    refreshNewCount();

    const auto* trade = GoldenCardTradeActivity::current();
    // A card's id divided by 100 is the id of its set: card 1203 belongs to set 12. One listed
    // card is enough for the mark.
    const bool isListed =
        trade && std::ranges::count(trade->getTradeCards(), data->id, [](int id) { return id / 100; }) > 0;
    view().tradeMark->show(isListed ? trade : nullptr);
}

bool CardPackItem::unlocked() const { return KProfileManager::Instance().IslandId() >= data->unlockIslandId; }

bool CardPackItem::hasCard(int cardId) const {
    return unlocked() && KProfileManager::Instance().HasCard(cardId);
}

void CardPackItem::RefreshIcon() {
    Image& icon = *view().iconImage;
    if (const auto cover = pictures_->of(data->id)) icon.setSprite(cover);
    else icon.setSprite("card_set_blank");
    // A locked set's cover is darkened to about 39 percent in each colour and stays opaque.
    const float light = unlocked() ? 1 : 100 / 255.0f;
    icon.setColor({light, light, light, 1});
}

void CardPackItem::RefreshProgress() {
    if (!data || !showsProgress) return;
    const auto held = std::ranges::count_if(data->cards, [this](int id) { return hasCard(id); });
    // Without held > 0 a set with no cards would count as complete, as 0 equals 0. With 8 of 9
    // held the bar shows; with 9 the seal replaces it.
    const bool complete = held > 0 && held == std::ssize(data->cards);
    view().progressObj->setActive(!complete);
    view().completeObj->setActive(complete);
    CardScreens::showProgress(*view().progressFg, *view().progressText, held, std::ssize(data->cards));
}

void CardPackItem::refreshNewCount() {
    view().redPoint->SetNum(data && showsProgress ? CardManager::Instance().getCardPackNew(data->id) : 0);
}

void CardPackItem::HideProgress() {
    // The flag keeps later events from bringing the bar and the count back. The trade mark doesn't
    // heed it, so this belongs after setDataSource, which sets the mark afresh.
    showsProgress = false;
    view().progressObj->setActive(false);
    view().completeObj->setActive(false);
    view().tradeMark->show(nullptr);
    refreshNewCount();
}

void CardPackItem::OnClick() {
    if (!canClick || !data || !unlocked()) return;
    // The new mark goes first, so the cell's count is already cleared when the set's screen opens
    // over it.
    CardManager::Instance().removeCardPackNew(data->id);
    refreshNewCount();
    openSet();
}

void CardPackItem::openSet() const { CardPopupController::createAndPopup(data); }
