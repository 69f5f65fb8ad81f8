/*
 * Plays the stages of a gift box as coroutines that the popup awaits one after another. begin()
 * has to come first, as it stores the style and creates the box that the later stages move and
 * open. The box and the rewards hang below rewardTransform, so moving or scaling that one object
 * carries them all. Most tweens are started without being awaited, and a stage ends with a wait
 * that covers them. Cards made while the rewards spread are kept in `cards`, for turning them over
 * and for close().
 */
#include "game/rewards/boxes/gift_box_opening.h"

#include <algorithm>

#include "game/cards/views/card_item_gain.h"
#include "game/content/audio_manager.h"
#include "game/core/util.h"
#include "game/hud/effects/flights.h"
#include "game/rewards/boxes/activity_box_controller.h"
#include "game/rewards/cells/reward_grid.h"
#include "game/rewards/cells/reward_item_controller.h"

REGISTER_COMPONENT(GiftBoxOpening);

static constexpr float giftBoxY = -80;

void GiftBoxOpening::begin(int boxIndex, const GiftBoxStyle& ownStyle) {
    style = ownStyle;
    fadeTo(*night, 1, 0.3);
    if (titleSprite) titleSprite->object().setActive(false);
    _boxController = ActivityBoxController::createActivityBox(boxIndex);
    // There may be no box; the later stages check for that and go on without it.
    if (_boxController) {
        _boxController->object().setParent(&*rewardTransform);
        _boxController->object().setPosition({0, giftBoxY, 0});
    }
    AudioManager::Instance().playEffectSound(AudioNames::ActReward);
}

Flow<> GiftBoxOpening::flyIn(Vec3 worldPos) {
    Object& carrier = *rewardTransform;
    // The resting place has to be read before the carrier is moved to `from`, because it is where
    // the flight ends.
    const Vec3 from = worldPos, middle = carrier.worldPosition();
    const std::vector<Vec3> bend = style.roundFlight ? Util::getAverageBezierPath(from, middle, false)
                                                     : Flights::bendSideways(from, middle);
    carrier.setWorldPosition(from);
    carrier.setScale(0.2f);
    // Not awaited: it takes as long as the flight below, so both end together.
    scaleTo(carrier, 1, paced(0.45)).ease(Ease::InOutSine);
    const Tween flight = pathTo(carrier, bend, paced(0.45)).ease(Ease::InOutSine);
    co_await flight;
    co_await askForTap();
}

// The title grows first where the template has one; the light and the tap label follow after a
// short pause. The label overshoots to 1.2 and settles at 1.
Flow<> GiftBoxOpening::askForTap() {
    if (titleSprite) {
        titleSprite->object().setActive(true);
        titleSprite->object().setScale(0.1f);
        titleSprite->setAlpha(0);
        fadeTo(*titleSprite, 1, paced(0.35));
        co_await scaleTo(titleSprite->object(), 1, paced(0.35));
    }
    co_await seconds(paced(0.1));

    effectLight->object().setActive(true);
    effectLight->setAlpha(0);
    fadeTo(*effectLight, 1, 0.5);
    tapLabel->setActive(true);
    tapLabel->setScale(0.0f);
    co_await scaleTo(*tapLabel, 1.2f, paced(0.2));
    co_await scaleTo(*tapLabel, 1, paced(0.1));
}

Flow<> GiftBoxOpening::bounceIn() {
    if (!_boxController) co_return;
    Object& box = _boxController->object();
    box.setScale(0.0f);
    box.setPosition(Vec3(0, giftBoxY - 55, 0));
    // Two sequences run side by side, each 0.4 long before pacing. While the box grows, its y goes
    // from -135 to -8, back to -102 and then to rest at -80.
    Sequence(box).append(scaleTo(box, 1.15f, paced(0.2))).append(scaleTo(box, 1, paced(0.2)));
    Sequence(box)
        .append(moveYTo(box, giftBoxY + 72, paced(0.1)))
        .append(moveYTo(box, giftBoxY - 22, paced(0.1)))
        .append(moveYTo(box, giftBoxY, paced(0.2)));
    co_await seconds(paced(0.4 + 0.4));  // and rests as long
}

// Each call puts a fresh Later in place of the last, and onClickCollect sets whichever is current.
// A tap made during an animation therefore can't answer a wait that begins afterwards.
Later<bool> GiftBoxOpening::tap() { return nextTap = {}; }

Flow<> GiftBoxOpening::open(Items items) {
    // After flyIn() the prompt is still up and has to leave before the box opens; a label that
    // isn't active costs no time.
    if (tapLabel->isActive()) co_await dropPrompt();
    effectLight->object().setActive(false);
    AudioManager::Instance().playEffectSound(AudioNames::OpenGiftBox);

    // Turns the callback of the box animation into something to await. The lambda's copy shares
    // its state with this one, and without a box it is set at once, or the flow would wait
    // forever.
    const Later<bool> opened;
    if (_boxController) _boxController->showBoxAnim([opened] { opened.set(true); });
    else opened.set(true);
    co_await opened;

    // Nulls go before the cut to five, so they take no reward's place, and before createView(),
    // which reads each item unchecked.
    std::erase(items, nullptr);
    if (style.showsFive && items.size() > RewardGrid::mostInRow) items.resize(RewardGrid::mostInRow);
    co_await spread(items);
    closeLabel->setActive(true);
}

Flow<> GiftBoxOpening::dropPrompt() {
    co_await scaleTo(*tapLabel, 1.2f, paced(0.12));
    co_await scaleTo(*tapLabel, 0, paced(0.18));
    tapLabel->setActive(false);
    co_await seconds(paced(0.1));
    if (titleSprite) co_await scaleTo(titleSprite->object(), 0, paced(0.35));
}

Flow<> GiftBoxOpening::spread(Items items) {
    // Up to five rewards keep the scale 0.7. Nine get 0.7 * 4 / 8 = 0.35, as rowX() spreads them
    // over the same width.
    const int count = static_cast<int>(items.size());
    if (count == 0) co_return;
    AudioManager::Instance().playEffectSound(AudioNames::GiftBoxReward);

    // The row doesn't grow beyond five: more than that shrink to fit in.
    const float scale = 0.7f * std::min(1.0f, 4.0f / static_cast<float>(std::max(count - 1, 1)));
    for (int i = 0; i < count; ++i) {
        Object& view = createView(items[i]);
        const Vec2 to = placeOf(i, count);
        view.setScale(0.0f);
        Sequence(view)
            .append(scaleTo(view, scale, paced(0.7)))
            .join(pathTo(view, {Vec3(to, 0), Vec3(0, to.y, 0), Vec3(0, to.y + 270, 0)}, paced(0.7),
                         Space::Local))
            .asTween()
            .ease(Ease::InOutSine);
    }
    // The tweens above aren't awaited; this wait is as long as they are, so the cards turn only
    // after landing.
    co_await seconds(paced(0.7));

    for (const auto& card : cards)
        if (card) card->TurnToFront();
    if (!cards.empty()) co_await seconds(paced(1.5));
}

// A dynamic card is shown as a card only if the style wants it and its first inner item is there
// to name the card. All else, including a dynamic card without one, gets the large reward cell.
Object& GiftBoxOpening::createView(const Shared<Item>& item) {
    if (style.showsCards && item->itemType == ItemType::DynamicCard && !item->items.empty() &&
        item->items[0]) {
        auto& card = CardItemGain::createCardItemGain(*rewardTransform, item->items[0]->itemId);
        card.ShowBack();
        card.setScale(0.5f);
        cards.push_back(card);
        return card.object();
    }
    auto& cell = RewardItemBigController::createRewardItem(*rewardTransform, item);
    if (!style.infoButtons) cell.disableClick();
    return cell.object();
}

// Up to three rewards share one row at y 30, tiers or not. Four in tiers form two columns at x
// -120 and 120: indexes 0 and 1 at y 30, 2 and 3 at y 200.
Vec2 GiftBoxOpening::placeOf(int index, int count) const {
    if (!style.tiers || count <= 3) return {RewardGrid::rowX(index, count), 30};
    return {count == 4 ? RewardGrid::rowX(index % 2, 2) : RewardGrid::rowX(index, count),
            30 + index / 2 * 170};
}

Flow<> GiftBoxOpening::close() {
    for (const auto& card : cards)
        if (card) card->hideFlyStarNode();
    closeLabel->setActive(false);
    fadeTo(*night, 0, paced(0.2));
    AudioManager::Instance().playEffectSound(AudioNames::ActRewardClose);
    if (_boxController) _boxController->closeBoxAnim();
    // Only this shrinking is awaited; the fade and the box's own closing animation run beside it.
    co_await scaleTo(*rewardTransform, 0, paced(0.2));
}

// close() only starts the box's closing animation; the box controller itself is closed here, if it
// still exists.
void GiftBoxOpening::destroyed() {
    if (_boxController) _boxController->Close();
}
