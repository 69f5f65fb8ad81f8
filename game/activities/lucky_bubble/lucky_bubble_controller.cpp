/*
 * Makes a bubble for each item of a batch, lets it rise from below the screen to above it, and
 * claims its item when it is tapped. One layer serves all events and gets its batches through
 * ShowLuckyBubble. A bubble keeps its item and moves itself in update; one that reaches the top
 * untapped is destroyed without a claim. The claim is tied to the activity manager, so the bubble
 * may be gone before the answer comes.
 */
#include "game/activities/lucky_bubble/lucky_bubble_controller.h"

#include <fmt/format.h>

#include "engine/base/random.h"
#include "game/activities/activity_manager.h"
#include "game/activities/lucky_bubble/lucky_bubble_activity.h"
#include "game/content/audio_manager.h"
#include "game/core/device_helper.h"
#include "game/core/event_manager.h"
#include "game/data/profile_manager.h"
#include "game/net/messages/activity.h"
#include "game/net/request.h"
#include "game/ui/ui_manager.h"
#include "game/ui/ui_util.h"

REGISTER_COMPONENT(LuckyBubbleController);
REGISTER_COMPONENT(LuckyBubbleItem);

// Where a bubble begins and ends, above and below the screen
static constexpr float beyondEdge = 100;
// Positions count from the middle of the screen: at a height of 1000 a bubble goes from -600 to
// 600.
static float top() { return DeviceHelper::Instance().getUIScreenSize().y / 2 + beyondEdge; }

void LuckyBubbleController::createAndPopup() {
    UIManager& manager = UIManager::Instance();
    if (!manager.ExistsUI<LuckyBubbleController>()) manager.Open<LuckyBubbleController>();
}

void LuckyBubbleController::Init() {
    EventManager& events = EventManager::Instance();
    events.AddListener(EventKeys::ShowLuckyBubble, {this, &LuckyBubbleController::onShowLuckyBubble});
    events.AddListener(EventKeys::ExitPlayerScene, {this, &LuckyBubbleController::onExitPlayerScene});
    events.AddListener(EventKeys::ReturnToPlayerScene, {this, &LuckyBubbleController::onReturnToPlayerScene});
}

void LuckyBubbleController::onShowLuckyBubble(const luckyBubbleParam& batch) {
    auto* event =
        dynamic_cast<LuckyBubbleActivity*>(ActivityManager::Instance().getActivity(batch.activityId));
    // A batch whose event is no longer there is dropped, since the event supplies the looks.
    if (!event || !bubblePrefab.get()) return;
    int index = 0;
    for (const Shared<Item>& item : batch.bubbleItems) {
        if (!item) continue;
        Object& bubble = bubblePrefab.get()->instantiate(&*bubbleLayer);
        bubble.setName(fmt::format("{}_{}", batch.activityId, itemKind(item->itemType).name));
        // The index grows only for real items, so a null entry leaves no pause in the row of
        // bubbles.
        bubble.getOrAdd<LuckyBubbleItem>().setBubbleInfo(item, event->pickBubbleLook(), ++index);
    }
}

// The profile gets the items of the server's answer, not the tapped one, and only if the claim
// succeeded.
void LuckyBubbleController::claimBubble(const Shared<Item>& item) {
    C2SClaimBubbles claim;
    claim.bubbles = {item};
    request<S2CClaimBubbles>(ActivityManager::Instance(), claim, [](const Answer<S2CClaimBubbles>& answer) {
        if (answer.succeeded()) KProfileManager::Instance().addRewardItems(answer->bubbles, "lucky_bubble");
    });
}

// The item must not be null, as it is read at once; onShowLuckyBubble skips null ones.
void LuckyBubbleItem::setBubbleInfo(Shared<Item> item, const Ref<Sprite>& look, int index) {
    _item = std::move(item);
    rewardNode->setActive(false);
    bubbleBtn->setActive(false);
    countLabel->setText("+" + UIUtil::getItemCountValue(_item->itemType, _item->itemCount));
    countLabel->color = UIUtil::getItemColor(_item->itemType);
    coinNode->setActive(_item->itemType == ItemType::Coin);
    spinNode->setActive(_item->itemType == ItemType::Spins);
    bubbleIcon->setSprite(look);
    bubbleIcon->setNativeSize();

    constexpr int flyTimeBase = 13;
    // In seconds: the first bubble starts after 0.4 to 1.2, the second after 1.2 to 2, so they
    // follow each other unevenly but in order.
    wait = static_cast<float>(index * 80 + Random::range(-40, 40)) / 100;
    // The crossing time is drawn, not the speed, so it doesn't depend on the screen height. From
    // -600 to 600 in 13 seconds makes about 92 units a second.
    speed = 2 * top() / static_cast<float>(flyTimeBase + Random::range(-1, 3));
    object().setPosition({Random::range(-2, 2) * 120 + Random::range(0, 100), -top(), 0});
}

void LuckyBubbleItem::update(float seconds) {
    // A tapped bubble stops here; otherwise it would drift on and its button would be switched on
    // again during the burst.
    if (clickFlag || (wait -= seconds) > 0) return;
    object().setPosition(object().position() + Vec3(0, speed * seconds, 0));
    // It can be tapped only while its centre is on the screen.
    bubbleBtn->setActive(std::abs(object().position().y) < top() - beyondEdge);
    if (object().position().y >= top()) object().destroy();
}

void LuckyBubbleItem::onClick() {
    // A second tap ends here, so one bubble sends one claim.
    if (std::exchange(clickFlag, true)) return;
    bubbleBtn->setActive(false);
    LuckyBubbleController::claimBubble(_item);
    bubbleAnimator->setTrigger("boom");
    drops->play();
    AudioManager::Instance().playEffectSound(
        fmt::format("{}{}", AudioNames::BubbleBoomBase, Random::range(1, 9)));

    rewardNode->setScale(0.0f);
    rewardNode->setActive(true);
    // The reward grows while it moves, rests, shrinks, and takes the bubble with it after about
    // 1.45 seconds.
    Sequence(*this)
        .append(scaleTo(*rewardNode, 1, 0.4))
        .join(moveTo(*rewardNode, {30, 90, 0}, 0.8))
        .wait(0.5)
        .append(scaleTo(*rewardNode, 0, 0.15))
        .call([this] { object().destroy(); });
}
