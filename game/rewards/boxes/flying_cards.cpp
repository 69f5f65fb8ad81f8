/*
 * Deals items from the chest into a grid, one after another. deal makes the views at the chest, at
 * scale zero, and gives each a timer that calls flySingleCard; a double tap sends those still
 * waiting at once. The flight of the last item sets lastLanded, on which deal waits before it
 * returns.
 */
#include "game/rewards/boxes/flying_cards.h"

#include <algorithm>

#include "game/cards/views/card_item_gain.h"
#include "game/content/audio_manager.h"
#include "game/pets/merge/equip_get_item.h"
#include "game/rewards/cells/reward_grid.h"

REGISTER_COMPONENT(FlyingCards);

// A flight lasts longer than the gap, so flights overlap: the fourth item starts at 0.75 seconds
// and lands at 1.25.
static constexpr double flyCardGap = 0.25, flyCardDura = 0.5;

FlyingCards::Grid FlyingCards::Grid::ofCards(int count) {
    if (count <= 4) return {2, {220, 290}, 0.5f};
    if (count <= 6) return {3, {200, 290}, 0.45f, 325};
    // Nine cards make three full rows of three; 7, 8 and more than 9 get four columns.
    if (count == 9) return {3, {165, 200}, 0.38f};
    return {4, {150, 190}, 0.35f};
}

FlyingCards::Grid FlyingCards::Grid::ofEquipment(int count) {
    // At least one column even for an empty list, as fit divides by the number of columns.
    if (count <= 4) return {std::max(count, 1), {200, 190}};
    return {count <= 6 ? 3 : 4};
}

Flow<> FlyingCards::deal(Items items, Grid grid, Vec3 chestWorldPos, std::function<void(int)> onLeft) {
    const int count = static_cast<int>(items.size());
    // With no flight lastLanded would not be set, and the wait below would not end.
    if (count == 0) co_return;
    showLeft = std::move(onLeft);
    fit(grid, count);

    bool hasNewCard = false;
    for (int i = 0; i < count; ++i) {
        FlyInfo& flight = flyInfoList.emplace_back(createView(items[i], grid.cardScale));
        flight.view->setWorldPosition(chestWorldPos);
        flight.view->setScale(0.0f);
        flight.to = RewardGrid::cellAt(i, count, grid.columns, grid.cellSize);
        // The timer takes the index, not `flight`, because the list may move its elements as it
        // grows.
        flight.waiting = after(*this, flyCardGap * i, [this, i] { flySingleCard(i); });
        hasNewCard |= flight.card && flight.card->IsNew();
    }
    co_await lastLanded;
    co_await seconds(0.7);
    if (hasNewCard) CardItemGain::announceNewStars();
}

// A grid that would leave the screen or cover the chest shrinks.
void FlyingCards::fit(const Grid& grid, int count) {
    const Vec2 room{600, 600};
    // Rows are rounded up: 16 cards in four columns need 4 rows of 190, or 760, and the grid
    // shrinks to 600 / 760, about 0.79.
    const Vec2 needed = grid.cellSize * Vec2(grid.columns, (count + grid.columns - 1) / grid.columns);
    object().setScale(std::min({1.0f, room.x / needed.x, room.y / needed.y}));
    if (grid.top != 0) object().setPosition({0, grid.top, 0});
}

FlyingCards::FlyInfo FlyingCards::createView(const Shared<Item>& item, float cardScale) {
    // `card` stays empty for equipment, so it has nothing to turn over when it lands.
    if (item->itemType == ItemType::Equip) return {.view = EquipGetItem::create(object(), *item).object()};

    auto& card = CardItemGain::createCardItemGain(object(), item->itemId);
    card.ShowBack();
    card.object().setAngles({0, 0, 15});
    return {.view = card.object(), .card = card, .scale = cardScale};
}

void FlyingCards::flySingleCard(int index) {
    FlyInfo& flight = flyInfoList[index];
    // A card that was sent early must not be sent again by its own timer.
    flight.waiting.cancel();
    // Of five items, index 1 leaves 3 and index 4 leaves 0, which marks the last flight.
    const int left = static_cast<int>(flyInfoList.size()) - 1 - index;
    after(*this, 0.1, [this, left] {
        if (showLeft) showLeft(left);
    });
    AudioManager::Instance().playEffectSound(AudioNames::CardFly);

    Object& view = *flight.view;
    // Bends the path 20 upwards and 20 towards the middle, from whichever side the cell lies on.
    const Vec3 bend(flight.to + Vec2(flight.to.x > 0 ? -20 : 20, 20), 0);
    Sequence(view)
        .append(scaleTo(view, 1.3f * flight.scale, 0.4).ease(Ease::Linear))
        .append(scaleTo(view, flight.scale, 0.1).ease(Ease::Linear));
    turnTo(view, Vec3(0), flyCardDura).ease(Ease::Linear);
    pathTo(view, {Vec3(flight.to, 0), bend, bend}, flyCardDura, Space::Local)
        .ease(Ease::Linear)
        .onDone([card = flight.card, landed = lastLanded, left] {
            if (card) card->TurnToFront();
            // The last index starts no sooner than the others and flies as long, so the rest have
            // landed too.
            if (left == 0) landed.set(true);
        });
}

void FlyingCards::tap() {
    // A timer that still runs means that the tap before came less than half a second ago. The
    // first tap merely starts it.
    if (!doubleTap.done()) quickFlyCards();
    doubleTap.cancel();
    doubleTap = after(*this, 0.5, [] {});
}

void FlyingCards::quickFlyCards() {
    for (std::size_t i = 0; i < flyInfoList.size(); ++i)
        if (!flyInfoList[i].waiting.done()) flySingleCard(static_cast<int>(i));
}
