/*
 * Keeps the card button in one of two looks: the wild cards with their number, or the album with
 * what is new in it. Events that may change the look go through turnOver(), which calls Refresh();
 * those that change only the album's number go straight to showChestRedDot(). Both share
 * showWildCard, which keeps the album's number from overwriting that of the wild cards.
 */
#include "game/hud/counters/card_entry_controller.h"

#include "game/cards/card_manager.h"
#include "game/cards/card_pack_popup_controller.h"
#include "game/cards/season/season_card_activity.h"
#include "game/core/event_manager.h"
#include "game/core/event_params.h"
#include "game/data/records/activity_type.h"
#include "game/hud/leaving.h"
#include "game/hud/widgets/atlas_sprite.h"

REGISTER_COMPONENT(CardEntryController);

void CardEntryController::started() {
    EventManager& events = EventManager::Instance();
    for (auto event : {EventKeys::OnWildCardEvent, EventKeys::JoinSeasonCard})
        events.AddListener(event, {this, &CardEntryController::turnOver});
    events.AddListener(EventKeys::ActivityEnd, {this, &CardEntryController::onActivityEnd});
    for (auto event : {EventKeys::EnterCardPack, EventKeys::OnGetNewCard})
        events.AddListener(event, {this, &CardEntryController::showChestRedDot});
}

void CardEntryController::Show() {
    object().setActive(CardManager::Instance().Unlocked());
    Refresh();
}

void CardEntryController::Refresh() {
    // Wild cards win over the album: with three of them the number is 3, whatever is new in there.
    if (const auto wildCards = CardManager::Instance().getWildCardList(); !wildCards.empty()) {
        showWildCard = true;
        setAtlasSprite(*buttonImage, topuiAtlas, "wild_card_entry");
        redPoint->SetNum(static_cast<int>(wildCards.size()));
    } else {
        showEntrance();
        showChestRedDot();
        showWildCard = false;  // last: the pass that leaves the wild look shows no number
    }
}

void CardEntryController::onActivityEnd(const ActivityIdParam& event) {
    // Only the card season gives this button its picture, so the end of another activity doesn't
    // turn it.
    if (event.activityType == ActivityType::SEASON_CARD) turnOver();
}

void CardEntryController::turnOver() {
    // Refreshes at scale 0, between two moves of 0.2 seconds, so the picture changes while it
    // can't be seen.
    Sequence(object())
        .append(scaleTo(object(), 0, 0.2))
        .call([this] { Refresh(); })
        .append(scaleTo(object(), 1, 0.2));
}

void CardEntryController::showEntrance() {
    // Null when no season runs; the button then takes the general picture from its own atlas.
    const ActivityBase* season = SeasonCardActivity::getCurSeasonCardActivity();
    if (season) setNativeSprite(*buttonImage, season->getSpriteByName(ActivityBase::activityIconName));
    else setAtlasSprite(*buttonImage, topuiAtlas, "card_entry");
    // Clears the number of the wild cards, since showChestRedDot() returns early while
    // showWildCard is still set.
    redPoint->SetNum(0);
}

void CardEntryController::showChestRedDot() {
    if (showWildCard) return;
    const CardManager& cards = CardManager::Instance();
    // The chests count until showChestOnce is set, new cards in either case: two chests and three
    // new cards give 5, and 3 afterwards.
    redPoint->SetNum((cards.showChestOnce ? 0 : cards.getCardChestRedDot()) + cards.getNewCardCount());
}

void CardEntryController::OnClick() {
    if (!Leaving::slotAllows()) return;
    // Comes after the test of the slot, so a tap that is turned away doesn't lose the count of new
    // cards.
    CardManager::Instance().clearNewCardCount();
    CardPackPopupController::createAndPopup();
}
