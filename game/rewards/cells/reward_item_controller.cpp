/*
 * Fills reward cells from an item and puts them back to their template's state before the next
 * one. The factories place a template, set what setItem() depends on and then call it; setItem()
 * clears the cell, looks up the rule for kind and size, and lets a registered feature replace the
 * icon. A cell filled through setBoxItem() holds no item, so it has neither tip nor loading ring.
 * While a download runs, the ring hides the icon until the event of its end sets the same item
 * again.
 */
#include "game/rewards/cells/reward_item_controller.h"

#include <algorithm>

#include "game/content/res_manager.h"
#include "game/core/event_manager.h"
#include "game/hud/widgets/countdown.h"
#include "game/rewards/cells/place_view.h"
#include "game/rewards/cells/reward_extra.h"
#include "game/rewards/cells/reward_loading_controller.h"
#include "game/rewards/tips/reward_tip_controller.h"
#include "game/ui/locale/locale_manager.h"
#include "game/ui/ui_util.h"

REGISTER_COMPONENT(RewardItemController);
REGISTER_COMPONENT(RewardBoxItemController);
REGISTER_COMPONENT(RewardItemBigController);

namespace {

constexpr float bigSeasonCardScale = 2;

// What a cell adds to the icon and the amount of a kind.
struct CellRule {
    ItemType type;
    bool big;
    bool button = false, badge = false, nativeSize = false;
    float pictureScale = 0;  // of what its feature shows in place of the icon; 0 for nothing
};

constexpr CellRule cellRules[] = {
    {.type = ItemType::Box, .big = false, .button = true, .badge = true, .nativeSize = true},
    {.type = ItemType::RandomCard, .big = false, .nativeSize = true},
    {.type = ItemType::DynamicCard, .big = false, .button = true, .pictureScale = 0.65f},
    {.type = ItemType::ItemToActivity, .big = false, .button = true, .nativeSize = true, .pictureScale = 1},
    {.type = ItemType::SeasonalCardPack, .big = false, .pictureScale = 1},
    {.type = ItemType::Box, .big = true, .button = true, .badge = true, .nativeSize = true},
    {.type = ItemType::ItemToActivity, .big = true, .button = true, .nativeSize = true},
    {.type = ItemType::SeasonalCardPack, .big = true, .pictureScale = bigSeasonCardScale},
};

// Kind and size must both match. A kind listed for one size only is plain in the other: a large
// dynamic card gets no button and no picture.
CellRule cellRule(ItemType type, bool big) {
    for (const CellRule& rule : cellRules)
        if (rule.type == type && rule.big == big) return rule;
    // The remaining members keep their defaults: no button, no badge, the template's icon size and
    // no picture.
    return {type, big};
}

}  // namespace

// Remembers the template's measures, which native sizes, idle animations and translucency change
// later. clear() writes iconSize back, so this has to run before the first item is set.
void RewardItemView::created() {
    iconSize = rewardImage->object().size();
    originPosY = rewardImage->object().position().y;
    labelOutline = rewardLabel->outline;
}

// A cell may be used again: nothing of the item before stays.
void RewardItemView::clear() {
    if (picture) picture->destroy();
    if (loadingNode) loadingNode->pauseLoading();
    rewardImage->object().setActive(true);
    rewardImage->object().setSize(iconSize);
    rewardImage->setSprite(Ref<Sprite>());
    rewardLabel->object().setActive(false);
    if (rewardBoxLabel) rewardBoxLabel->object().setActive(false);
    buttonNode->setActive(false);
    infoNode->setActive(false);
    // Still needs the old item, because getItemType() reads it; that is why `_item` is dropped
    // last.
    if (_adaptSize && getItemType() == ItemType::WildCard) rewardImage->object().setScale(1.0f);
    _item = nullptr;
}

// Takes the pointer by value, so that a caller may pass `_item` itself: the copy outlives clear(),
// which empties the member.
void RewardItemView::setItem(Shared<Item> item) {
    clear();
    _item = std::move(item);
    if (!_item) return;

    const ItemType type = _item->itemType;
    const CellRule rule = cellRule(type, isBig);
    rewardLabel->object().setActive(true);
    rewardLabel->setText(UIUtil::getItemCountValue(type, _item->itemCount, _item->itemId));
    rewardLabel->setColor(UIUtil::getItemColor(type));
    rewardImage->setSprite(UIUtil::getItemSprite(type, isBig, _item->itemId));
    // Replaces the size that clear() has just restored from the template.
    if (rule.nativeSize) rewardImage->setNativeSize();
    if (_adaptSize && type == ItemType::WildCard) rewardImage->object().setScale(1.3f);
    buttonNode->setActive(rule.button);
    infoNode->setActive(rule.badge);
    // Comes after the icon's sprite is set, because a picture takes that sprite away again.
    showPicture();
}

// May run again for the same item and then replaces the picture it made before. Without an item
// the kind is None, which has no rule, so the scale is 0 and `_item` is never dereferenced.
void RewardItemView::showPicture() {
    const float scale = cellRule(getItemType(), isBig).pictureScale;
    const auto create = RewardExtra::of(getItemType()).picture;
    if (scale == 0 || !create) return;

    if (picture) picture->destroy();
    picture = create(*_item, rewardImage->object(), _fixedDynamicCardId);
    // A feature may decline by returning nothing; the plain icon then stays.
    if (!picture) return;
    picture->setScale(scale);
    // Only the sprite is removed. The icon's object stays active, since the picture is created
    // below it.
    rewardImage->setSprite(Ref<Sprite>());
}

// Leaves `_item` null after clear(), so getItemType() gives None, and onClickInfo() and
// setShowLoading() return early. The usual amount label stays hidden, as the text goes into the
// box label.
void RewardItemView::setBoxItem(ItemType itemType, std::string itemValue) {
    clear();
    rewardImage->setSprite(UIUtil::getItemSprite(itemType));
    if (!rewardBoxLabel) return;
    rewardBoxLabel->object().setActive(true);
    rewardBoxLabel->setColor(UIUtil::getItemColor(itemType));
    rewardBoxLabel->setText(std::move(itemValue));
}

void RewardItemView::setShowLoading() {
    if (!_item || !UIUtil::needLoading(_item->itemType, _item->itemId)) return;
    // The ring and the listener are made together on the first need and kept for later items, so a
    // cell used again doesn't register twice.
    if (!loadingNode) {
        loadingNode = RewardLoadingController::createRewardLoading(object());
        loadingNode->object().setPosition(rewardImage->object().position());
        EventManager::Instance().AddListener(EventKeys::InActivityDownloadOver,
                                             {this, &RewardItemView::onDownloadOver});
    }
    loadingNode->startLoading();
    rewardImage->object().setActive(false);
    infoNode->setActive(false);
}

bool RewardItemView::isLoading() const { return loadingNode && loadingNode->isLoading(); }

void RewardItemView::onDownloadOver() {
    // Cells that aren't loading ignore the event. For the others setItem() stops the ring and
    // brings back icon, badge and a freshly looked-up sprite.
    if (isLoading()) setItem(_item);
}

// Call it after setItem(), which sets the button again by the kind's rule.
void RewardItemView::disableClick() { buttonNode->setActive(false); }

void RewardItemView::onClickInfo() {
    if (!_item || isLoading()) return;
    RewardTipController::createAndPopup({_item}, rewardImage->object().worldPosition(), 0.5f,
                                        _fixedDynamicCardId);
}

void RewardItemView::setOpacity(int alpha) {
    rewardImage->setAlpha(alpha / 255.0f);
    // The badge node needn't carry an image, unlike the icon.
    if (Image* badge = infoNode->get<Image>()) badge->setAlpha(alpha / 255.0f);
}

void RewardItemView::setTranslucent(bool translucent) {
    const float alpha = translucent ? 150 / 255.0f : 1;
    rewardImage->setAlpha(alpha);
    rewardLabel->setAlpha(alpha);
    // The outline comes back from what created() remembered, while the shadow returns to a fixed
    // alpha of 128.
    rewardLabel->outline = translucent ? 0 : labelOutline;
    rewardLabel->shadowColor = rewardLabel->shadowColor->withAlpha((translucent ? 50 : 128) / 255.0f);
}

void RewardItemView::showIdleAnim(ItemType itemType) {
    Object& icon = rewardImage->object();
    animSequence.kill();
    // A float that was cut off midway leaves the icon too low, and the box animation wouldn't
    // correct that, as it only scales.
    icon.setPosition({icon.position().x, originPosY, 0});

    // One round lasts 2.6 seconds for a box, pauses included, and 2.8 for the others. Both end as
    // they began, so the loop shows no jump.
    Sequence idle(*this);
    if (itemType == ItemType::Box) {
        idle.wait(0.5)
            .append(scaleTo(icon, {1.05f, 0.9f, 1}, 0.3))
            .append(scaleTo(icon, {0.9f, 1.1f, 1}, 0.3))
            .append(scaleTo(icon, 1, 0.3))
            .wait(1.2);
    } else {
        idle.append(moveYTo(icon, originPosY - 3, 1.5)).append(moveYTo(icon, originPosY, 1.3));
    }
    animSequence = idle.asTween().loop();
}

// Killing the loop leaves the icon in whatever pose it had, so height and scale are set back here.
void RewardItemView::stopIdleAnim() {
    Object& icon = rewardImage->object();
    animSequence.kill();
    icon.setPosition({icon.position().x, originPosY, 0});
    icon.setScale(1.0f);
}

// The small cell

RewardItemController& RewardItemController::createRewardItem(Object& parent, Shared<Item> item,
                                                             bool adaptSize) {
    auto& cell = placeView<RewardItemController>(ResManager::Instance().RewardItemPrefab(), parent);
    // Has to precede setItem(), which reads the flag to decide on the 1.3 scale of a wild card.
    cell.setAdaptSize(adaptSize);
    cell.setItem(std::move(item));
    return cell;
}

RewardItemController& RewardItemController::createRewardBoxItem(Object& parent, ItemType itemType,
                                                                std::string itemValue) {
    auto& cell = placeView<RewardItemController>(ResManager::Instance().RewardItemPrefab(), parent);
    cell.setBoxItem(itemType, std::move(itemValue));
    return cell;
}

RewardItemController& RewardItemController::createRewardsBoomItem(Object& parent, Shared<Item> item,
                                                                  std::int64_t endTime) {
    auto& cell = placeView<RewardItemController>(ResManager::Instance().RewardsBoomItemPrefab(), parent);
    cell.setItem(std::move(item));
    cell.setEndTime(endTime);
    return cell;
}

// Ids of 0 or less are ignored. Otherwise the picture is built again with the card's id, which
// onClickInfo() also hands to the tip.
void RewardItemController::setDynamicCardFixed(int cardId) {
    if (cardId <= 0) return;
    _fixedDynamicCardId = cardId;
    showPicture();
}

// Works on the picture that showPicture() has made, so it belongs after setItem(); setting an item
// again builds a new picture that isn't expanded.
void RewardItemController::setSeasonCardPackExpand() {
    const auto expand = RewardExtra::of(getItemType()).expand;
    if (picture && expand) expand(*picture);
}

void RewardItemController::setEndTime(std::int64_t endTime) {
    if (!timeLabel) return;
    rewardsBoomEndTime = endTime;
    // Stops the countdown of an earlier call, so that only one timer writes to the label.
    countdown.cancel();
    countdown = everySecond(*this, [this] { refreshTime(); });
}

void RewardItemController::refreshTime() {
    // An end time of 0 or less leaves the label's text as it is.
    if (rewardsBoomEndTime > 0) timeLabel->setText(leftTimeText(timeUntil(rewardsBoomEndTime)));
}

// The entry of a box

RewardBoxItemController& RewardBoxItemController::createRewardBoxItem(Object& parent, ItemType itemType,
                                                                      std::string itemValue) {
    auto& cell = placeView<RewardBoxItemController>(ResManager::Instance().RewardBoxItemPrefab(), parent);
    cell.setBoxItem(itemType, std::move(itemValue));
    return cell;
}

// The large cell

RewardItemBigController& RewardItemBigController::createRewardItem(Object& parent, Shared<Item> item,
                                                                   Ref<Template> view) {
    // A caller's own template, such as the one RewardGrid::show() passes, goes before the default
    // one.
    auto& cell = placeView<RewardItemBigController>(
        view ? view : ResManager::Instance().RewardItemBigPrefab(), parent);
    cell.setItem(std::move(item));
    return cell;
}

void RewardItemBigController::setSeasonCardScale(float factor) {
    // Starts from the base scale of 2 and not from the present one, so repeated calls don't add
    // up: a factor of 0.5 always gives 1. A new item brings the base scale back.
    if (picture) picture->setScale(bigSeasonCardScale * factor);
}

void RewardItemBigController::showEffectLightAnim() {
    if (!effectLight) return;
    // A second call would otherwise leave two tweens turning the same light.
    _effectTweener.kill();
    // Three degrees a second. A full turn at even speed ends where it began, so the loop has no
    // visible seam.
    _effectTweener = turnTo(*effectLight, {0, 0, -360}, 120).relative().ease(Ease::Linear).loop();
}
