/*
 * Shows a pack's tiers as cells, sells or claims the current one, and plays its way to the next. A
 * click goes through onClickBuy to the store; the reply comes back as an event, updates the
 * activities, shows the rewards and then animates the finished and the unlocked cell. During that
 * the popup is busy, and neither clicks nor the tick may touch the cells. Changes from elsewhere
 * are noticed by the tick, which compares the pack's index with shownIndex and rebuilds the cells.
 */
#include "game/store/packs/tier_popup.h"

#include <algorithm>

#include "game/activities/activity_claim.h"
#include "game/activities/countdown.h"
#include "game/analytics/log_manager.h"
#include "game/content/res_manager.h"
#include "game/core/event_manager.h"
#include "game/core/event_params.h"
#include "game/hud/effects/effect_manager.h"
#include "game/net/messages/purchase.h"
#include "game/rewards/cells/reward_item_controller.h"
#include "game/ui/list_rows.h"
#include "game/ui/locale/locale_manager.h"

REGISTER_COMPONENT(TierCell);

static constexpr float lockedAlpha = 0.7f;  // of the button

// Locked tiers wear the backgrounds of their event in turn.
static Ref<Sprite> getUnlockCellSprite(const ActivityBase& pack, int index) {
    std::vector<Ref<Sprite>> backs;
    for (int number = 2; number <= 6; ++number)
        if (const auto back = pack.getSpriteByName(fmt::format("{}_{}", pack.getActivityName(), number)))
            backs.push_back(back);
    // Index 1 gets the first background found and index 0 the last. Adding the size before taking
    // away 1 keeps index 0 from wrapping below zero.
    return backs.empty() ? nullptr : backs[(index + backs.size() - 1) % backs.size()];
}

void TierCell::show(const MultiTiersPackActivity& pack, int index, const Shared<Product>& product) {
    _index = index;
    _flip = pack.flips();
    // The limit of three comes before the check for empty entries, so an empty one among the first
    // three leaves fewer rewards, not a later one in its place.
    for (const auto& item : product->items | std::views::take(3)) {
        if (!item) continue;
        auto& view = RewardItemController::createRewardItem(*rewardNode, item);
        view.setShowLoading();
        view.showIdleAnim(item->itemType);
    }
    if (product->price == 0) buttonLabel->setText(LocaleManager::L(EnumTextKey::common_free));
    else BuyButton::of(*buttonLabel).sell(product);
    if (_flip) {
        // The pictures are numbered from 1, so the cell at index 0 takes the one that ends in
        // back1.
        finishImage->setSprite(
            pack.getSpriteByName(fmt::format("{}_back{}", pack.getActivityName(), index + 1)));
        finishImage->setNativeSize();
    }
    if (const Ref<Sprite> back = getUnlockCellSprite(pack, index)) cellBackground->setSprite(back);
    refreshBuyLabel(pack);
    // Earlier tiers are done, the current one is open and later ones are locked. When all are
    // bought the index lies past the end, and every cell is shown as done.
    setLocked(index > pack.getCurrentIndex());
    if (index < pack.getCurrentIndex()) showDone();
}

void TierCell::refreshBuyLabel(const MultiTiersPackActivity& pack) {
    const int limit = pack.getBuyLimit(_index);
    // Shows what is left, not what was bought: 1 of 3 bought reads 2/3.
    buyCountLabel->setText(fmt::format("{}/{} {}", std::max(limit - pack.getBuyCount(_index), 0), limit,
                                       LocaleManager::L(EnumTextKey::common_available2)));
}

// Changes only the looks. A locked cell still reports its clicks, and it is onClickBuy that
// ignores them.
void TierCell::setLocked(bool locked) {
    lockImage->setActive(locked);
    unlockBackground->setAlpha(locked ? 0 : 1);
    buttonNode->getOrAdd<Group>().alpha = locked ? lockedAlpha : 1;
}

void TierCell::showDone() {
    buttonNode->setActive(false);
    buyCountLabel->object().setActive(false);
    doneImage->setActive(true);
    front->setActive(!_flip);
    finishImage->object().setActive(_flip);
}

Flow<> TierCell::showFinishAnim() {
    co_await scaleTo(*buttonNode, 1.2f, 0.16);
    fadeTo(*buyCountLabel, 0, 0.14);
    co_await scaleTo(*buttonNode, 0, 0.16);
    // A flip narrows the whole cell to nothing, and showDone swaps the sides while it can't be
    // seen; the cell then widens again with its back in front.
    if (_flip) co_await scaleTo(object(), Vec3(0, 1, 1), 0.2);
    showDone();

    Object& appearing = _flip ? object() : *doneImage;
    if (!_flip) {
        // Without a flip only the done mark grows in, so it starts from nothing.
        appearing.setScale(0.0f);
        co_await seconds(0.2);
    }
    co_await scaleTo(appearing, 1.1f, 0.2);
    co_await scaleTo(appearing, 1, 0.1);
    co_await seconds(0.2);
}

Flow<> TierCell::showUnlockAnim(Ref<Template> burst) {
    if (burst) {
        Object& pieces = burst->instantiate(&object());
        pieces.setWorldPosition(lockImage->worldPosition());
        pieces.destroyAfter(0.9);
    } else {
        co_await scaleTo(*lockImage, 1.1f, 0.2);
        co_await scaleTo(*lockImage, 1, 0.1);
    }
    // The steps from here must end in the same state as setLocked(false): no lock, and background
    // and button fully opaque.
    lockImage->setActive(false);
    fadeTo(buttonNode->getOrAdd<Group>(), 1, 0.4);
    co_await fadeTo(*unlockBackground, 1, 0.4);
    // With the fade this makes 0.9 seconds, the lifetime of the burst's pieces.
    co_await seconds(0.5);
}

void TierPopup::Open(const MultiTiersPackActivity& activity) {
    UIPopupBase::Open();
    // Kept as a reference that can run empty when the event goes away, which is why the later
    // steps test it before use.
    pack = activity;
    StoreManager::Instance().handRepliesTo(*this, Product::MultiTiers,
                                           [this](std::string_view id) { return takes(id); });
    EventManager::Instance().AddListener(EventKeys::S2CProtoEvent, {this, &TierPopup::onS2CProtoEvent});
    createProductView(activity);
    everySecond(*this, [this] { refreshTime(); });
    LogManager::Instance().logActivityShow(activity.getActivityName());
}

void TierPopup::createProductView(const MultiTiersPackActivity& activity) {
    shownIndex = activity.getCurrentIndex();
    // A flip pack that is finished has only its full picture left to show, so no cells are built.
    if (activity.flips() && !activity.isAvaliable()) return showFinishImage();
    content->destroyChildren();
    cells.clear();
    const Ref<Template> view =
        ResManager::Instance().LoadActivityPrefab(activity.getActivityName(), "TierCellItem");
    if (!view) return delayClose();
    for (const auto& product : activity.getProductList()) {
        TierCell& cell = addRow(view, *content).getOrAdd<TierCell>();
        cell.show(activity, cellCount(), product);
        // The cell isn't in the list yet, so the count is its own index, here as in show.
        cell.clickEvent.listen(*this, [this, index = cellCount()] {
            if (!isBusy() && pack) onClickBuy(index);
        });
        cells.push_back(cell);
    }
    // The layouts read the first cell, so they are not called on an empty list.
    if (cells.empty()) delayClose();
    else placeCells();
}

void TierPopup::refreshTime() {
    if (pack)
        timeLabel->setText(LocaleManager::LFormat(EnumTextKey::common_end_time, pack->getLeftTimeInStr()));
    // The flows that play hold on to their cells, so a rebuild has to wait until they are through.
    if (isBusy()) return;
    if (!pack || pack->getLeftTime() < 1) delayClose();
    // A login, or a purchase that came the ordinary way, has moved it on.
    else if (pack->getCurrentIndex() != shownIndex) createProductView(*pack.get());
}

int TierPopup::currentIndex() const {
    // The pack can be ahead of the cells, and a pack that is gone counts as finished. Callers
    // therefore have to compare the result with cellCount before they use it as an index.
    return pack ? std::min(pack->getCurrentIndex(), cellCount()) : cellCount();
}

// Buying

void TierPopup::onClickBuy(int index) {
    if (index == currentIndex()) buyProduct(index);
}

void TierPopup::buyProduct(int index) {
    const auto products = pack->getProductList();
    // The pack may have changed since its cells were built; a tier that can no longer be bought
    // closes the popup.
    if (index >= std::ssize(products) || !pack->isAvaliable()) Close();
    else if (products[index]->price != 0) StoreManager::Instance().buyProduct(products[index]);
    else StoreManager::Instance().claimFreeProduct(*products[index], pack.id());
}

bool TierPopup::takes(std::string_view productId) const {
    // Refuses while busy or closing, so that a second reply can't start another flow over the same
    // cells. The store goes by this answer as well.
    return !isBusy() && !IsClosing() && pack && pack->sells(productId);
}

void TierPopup::onS2CProtoEvent(const s2cProtoParam& param) {
    // The event carries other messages too; the cast leaves those empty, and they are ignored.
    const auto reply = std::dynamic_pointer_cast<S2CVerifyPurchase>(param.s2cProto);
    if (reply && takes(reply->productId)) delivering = run(*this, onVerifyPurchase(reply));
}

Flow<> TierPopup::onVerifyPurchase(Shared<S2CVerifyPurchase> reply) {
    // Read before the update below moves the index on. If tier 2 is finished by this purchase,
    // this stays 2 while currentIndex already gives 3, and the animations need both.
    const int lastTiersIndex = currentIndex();
    // Holds off closing until the rewards and the cells have played.
    logicCanCloseFlag = false;
    ActivityManager::Instance().updateActivitys(reply->activityList);
    LogManager::Instance().logMultiPackReward(pack.id(), lastTiersIndex, reply->price);
    FakeHide();
    co_await EffectManager::Instance().showRewardAnim(reply->items, "multi_tiers_pack",
                                                      {.cardPackRewards = reply->cardPackRewards});
    co_await comeBack(reply->items, lastTiersIndex);
    logicCanCloseFlag = true;
}

Flow<> TierPopup::comeBack(Items items, int boughtIndex) {
    constexpr double openingSeconds = 0.45;
    // The voyage plays on the screen behind, so the mask is taken away for it and put back before
    // the popup returns.
    if (entersVoyage() && ActivityManager::Instance().hasVoyageTreasure(items)) {
        HideMask();
        co_await ActivityClaim::playVoyage();
        ShowMask();
    }
    popup();
    // Lets the popup finish opening, so that the cells' animation isn't lost in it.
    co_await seconds(openingSeconds);
    co_await showNextTier(boughtIndex);
}

Flow<> TierPopup::showNextTier(int boughtIndex) {
    // The event may have ended while the rewards were shown.
    if (!pack || boughtIndex >= cellCount()) co_return;
    // A tier with purchases left stays current; only its label changes.
    if (!pack->isComplete(boughtIndex)) co_return cells[boughtIndex]->refreshBuyLabel(*pack.get());

    // Read now, because the pack may be gone after the waits below.
    const bool flips = pack->flips();
    const Ref<Template> burst =
        ResManager::Instance().LoadActivityPrefab(pack->getActivityName(), "UnlockAnim");
    // Tells the tick that this step is already on screen. If the server has moved further than one
    // tier, the two still differ and the tick rebuilds the cells afterwards.
    shownIndex = boughtIndex + 1;
    co_await cells[boughtIndex]->showFinishAnim();
    if (currentIndex() < cellCount()) {
        co_await cells[currentIndex()]->showUnlockAnim(burst);
        co_await scrollToCurrent();
    } else if (flips) {
        co_await showFinishAnim();
    }
}

// The picture of a flip pack

Flow<> TierPopup::showFinishAnim() {
    for (int i = 0; i < cellCount(); ++i) {
        Object& cell = cells[i]->object();
        // Cells that were scrolled out of view are hidden, but the picture needs all its pieces.
        cell.setActive(true);
        Sequence(cell)
            .wait(0.15)
            .append(scaleTo(cell, 0.85f, 0.35))
            .wait(0.1)
            .append(scaleTo(cell, 1, 0.35))
            .join(moveTo(cell, Vec3(piecePos(i), 0), 0.35).ease(Ease::InOutSine));
    }
    // Each sequence takes 0.15 + 0.35 + 0.1 + 0.35 = 0.95 seconds, so the pieces have met before
    // the full picture replaces them.
    co_await seconds(1);
    showFinishImage();
    // The mask covers the swap at full strength and then fades, so the change from pieces to
    // picture isn't seen.
    maskImage->setAlpha(1);
    co_await fadeTo(*maskImage, 0, 0.4).ease(Ease::InSine);
}

void TierPopup::showFinishImage() {
    // Reached after waits as well, when the pack may be gone; the cells then stay as they are.
    if (!pack) return;
    fullImage->setSprite(pack->getSpriteByName(pack->getActivityName() + "_full"));
    fullImage->object().setActive(true);
    content->setActive(false);
    textLabel->setActive(false);
}
