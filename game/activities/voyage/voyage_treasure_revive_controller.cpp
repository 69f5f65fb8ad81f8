/*
 * Runs the popup that follows the clown. Open binds the buttons, lists the items at stake and,
 * where the view has a gem helper, adds an ad and a gem offer. Playing on either revives at once
 * or leads to a shop; paying and watching an ad both end in revive(), giving up in quitActivity.
 * The flows share onceFlag, so that one runs at a time, and answer, which has to be set before
 * Close().
 */
#include "game/activities/voyage/voyage_treasure_revive_controller.h"

#include <algorithm>

#include "game/activities/activity_screens.h"
#include "game/activities/voyage/deck/voyage_reward_item_controller.h"
#include "game/activities/voyage/voyage_holders.h"
#include "game/activities/voyage/voyage_treasure_activity.h"
#include "game/analytics/log_manager.h"
#include "game/core/event_manager.h"
#include "game/core/util.h"
#include "game/flow/popup_order.h"
#include "game/net/net_error_code.h"
#include "game/store/ad_manager.h"
#include "game/store/buy_button.h"
#include "game/store/prices.h"
#include "game/store/shelves/small_stores.h"
#include "game/store/shelves/top_ups.h"
#include "game/store/store_manager.h"
#include "game/ui/locale/locale_manager.h"
#include "game/ui/until_answered.h"

void VoyageTreasureReviveController::createAndPopup(const std::string& path, Voyage voyage, int shownStage,
                                                    Items items, Callback callback) {
    // The arguments are passed as copies, because the callback is still needed here if the popup
    // can't open.
    if (!openActivityScreen<VoyageTreasureReviveController>(path, voyage, shownStage, items, callback))
        callback(false);
}

void VoyageTreasureReviveController::Open(Voyage voyage, int shownStage, Items items, Callback callback) {
    // Comes first, since the activity it stores is used by the labels and refreshes below.
    begin(std::move(voyage), std::move(callback));
    stage = shownStage;
    view = object().getOrAdd<VoyageTreasureReviveHelper>();
    view->playOnEvent.listen(*this, [this] { run(*this, onPlayOn()); });
    view->giveUpEvent.listen(*this, [this] { run(*this, onGiveUp()); });
    view->buttonLabel->setText(LocaleManager::L(EnumTextKey::vot_button_play_on_coin));
    view->costCoinLabel->setText(Util::formatNumber(activity->getRevivePrice()));

    // Keeps the balance on view current while the popup is open, for instance after a purchase.
    EventManager::Instance().AddListener(EventKeys::ItemChanged,
                                         {this, &VoyageTreasureReviveController::refreshHoldings});
    refreshHoldings();
    refreshItems(std::move(items));
    if (auto* offers = object().get<VoyageGemReviveHelper>()) initGemOffers(*offers);
}

void VoyageTreasureReviveController::refreshHoldings() {
    view->coinLabel->setText(Util::toThreeParts(activity->getHoldings()));
}

int VoyageTreasureReviveController::getItemPriority(ItemType type) {
    switch (type) {
        case ItemType::WildCard: return 10000;
        case ItemType::RandomCard: return 9900;
        case ItemType::Spins: return 9800;
        case ItemType::Coin: return 9700;
        case ItemType::Box: return 9600;
        case ItemType::ItemToActivity: return 9500;
        // Unlisted types rank by their last four digits: 12 gives 112. They stay below
        // ItemToActivity as long as that remainder is under 9400.
        default: return static_cast<int>(type) % 10000 + 100;
    }
}

// Sorts its own copy, highest priority first; items of equal priority keep the order they came in.
void VoyageTreasureReviveController::refreshItems(Items items) {
    std::ranges::stable_sort(items, std::greater(),
                             [](auto& item) { return getItemPriority(item->itemType); });
    for (const Shared<Item>& item : items) {
        auto* cell = VoyageRewardItemController::createRewardItem(*view->rewardNode, item, activity,
                                                                  VoyageRewardItemController::Mode::Listed);
        if (cell) cell->disableClick();
    }

    // The stage holds two rows of five; more than that stand in a finer grid, and a few are larger.
    auto* grid = view->rewardNode->get<LayoutGroup>();
    if (!grid) return;
    // Each count of rows allows rows * 5 / 2 columns, rounded down: 2 rows hold 10 items, 3 rows
    // hold 21 and 4 rows hold 40. So 12 items need 3 rows of up to 7.
    int rows = 2;
    while (rows * (rows * 5 / 2) < std::ssize(items)) ++rows;
    // The lower bound keeps one column when the list is empty.
    grid->columns = std::clamp(static_cast<int>(items.size()), 1, rows * 5 / 2);
    // Up to 3 items are enlarged to 1.6. Two rows keep scale 1, and 3 rows shrink to about 0.67,
    // so the height stays about the same.
    view->rewardNode->setScale(items.size() <= 3 ? 1.6f : 2.0f / static_cast<float>(rows));
}

// Goes by the order of the list: with packs of 80, 500 and 1200, a lack of 300 gives 500, and a
// lack of 2000 gives the last, 1200. Null comes back for an empty list.
Shared<Product> VoyageTreasureReviveController::recommend(const List<Shared<Product>>& products,
                                                          std::int64_t missing) {
    for (const Shared<Product>& product : products)
        if (mainItemOf(*product).itemCount >= missing) return product;
    return products.empty() ? nullptr : products.back();
}

void VoyageTreasureReviveController::initGemOffers(VoyageGemReviveHelper& offers) {
    // Run at once and again through after(), because an ad may become ready while the popup is
    // already open.
    const auto refreshAd = [this, &offers] {
        offers.adNode->setActive(activity->getReviveByAd() &&
                                 AdManager::Instance().isRVReady(AdManager::VOT_REVIVAL));
    };
    refreshAd();
    after(*this, 1, refreshAd);
    offers.adEvent.listen(*this, [this] { onClickAd(); });

    // Chosen once, on opening; a later change of the holdings doesn't change the offer.
    const Shared<Product> product =
        recommend(activity->getVotGemProductList(), activity->getRevivePrice() - activity->getHoldings());
    offers.offerNode->setActive(product != nullptr);
    if (!product) return;
    offers.gemLabel->setText(Util::toThreeParts(mainItemOf(*product).itemCount));
    BuyButton& button = BuyButton::of(*offers.moneyLabel).sell(product);
    // Remembered for the log of the revive, which reports what was bought on the way to it.
    button.onBought.listen(*this, [this, product] { _purchaseItem = product->id; });
    offers.buyEvent.listen(button, [&button] { button.buy(); });
}

Flow<> VoyageTreasureReviveController::onPlayOn() {
    // revive() takes onceFlag itself. Were it taken here first, revive() would return without
    // doing anything.
    if (activity->getHoldings() >= activity->getRevivePrice()) co_return co_await revive(false);
    if (!once()) co_return;
    co_await shop();
    // Shopping doesn't revive by itself: the buttons are freed, and the player presses play on
    // again with the new balance.
    onceFlag = false;
}

Flow<> VoyageTreasureReviveController::shop() {
    using Error = NetErrorCode::ActivityError;
    StoreManager& store = StoreManager::Instance();
    // The order context has to be set before a stall opens and is cleared once the visit is over,
    // so that later orders don't carry this scene.
    store.cahceOrderContext("order_scene", "voyage");

    // The Ref guards against a purchase that is reported after this popup has gone.
    const auto notePurchase = [self = Ref(this)] {
        if (self) self->_purchaseItem = StoreManager::Instance().getOrderContext("vot_pay", "none");
    };
    Ref<UIBase> stall;
    if (activity->costsGems()) {
        if (const auto& products = activity->getVotGemProductList(); !products.empty())
            stall = StoreVotGemController::createAndPopup(products, notePurchase);
    } else if (const auto product = store.getDiscountProduct(ItemType::Coin, activity->getRevivePrice())) {
        stall = ReplenishController::createAndPopup(product, notePurchase);
    }
    // stall stays empty when there is nothing to offer. If closed() answers false, the player
    // reads which currency is lacking.
    if (!co_await closed(stall))
        co_await noticeRead(NetErrorCode::getDescription(
            activity->costsGems() ? Error::VOT_INSUFFICIENT_GEMS : Error::VOT_INSUFFICIENT_COINS));
    store.clearOrderContext();
}

void VoyageTreasureReviveController::onClickAd() {
    AdManager& ads = AdManager::Instance();
    // Checks onceFlag without taking it: revive() takes it once the reward is earned, so a video
    // without a reward leaves the buttons usable.
    if (onceFlag || !ads.isRVReady(AdManager::VOT_REVIVAL)) return;
    ads.showRewardVideo(AdManager::VOT_REVIVAL, [self = Ref(this)](bool rewarded) {
        if (self && rewarded) run(*self, self->revive(true));
    });
}

Flow<> VoyageTreasureReviveController::revive(bool byAd) {
    if (!once()) co_return;
    // Read before the request, which can replace the price in the record. The log gets -1 for a
    // revive by ad.
    const std::int64_t cost = byAd ? -1 : activity->getRevivePrice();
    co_await activity->revive(byAd);

    const int errorCode = activity->getNetErrorCode();
    answer = errorCode == 0;
    if (answer) {
        EventManager::Instance().TriggerEvent(EventKeys::VoyageRevive);
        LogManager::Instance().logVotRevive(stage, cost, activity->getGuid(), _purchaseItem,
                                            activity->getStopList());
    }
    // A voyage that no longer exists closes the popup with the answer false, since trying again is
    // pointless. Other errors leave it open with fresh holdings and free buttons.
    if (answer || errorCode == NetErrorCode::ActivityError::ACTIVITY_NOT_FOUND) co_return Close();
    refreshHoldings();
    onceFlag = false;
}

Flow<> VoyageTreasureReviveController::onGiveUp() {
    if (!once()) co_return;
    // The lambda holds a copy that shares its result with this one, so the flow wakes when the
    // confirmation answers.
    const Later<bool> sure;
    VoyageConfirmController::createAndPopup(activity->getConfirmPopPath(), -1,
                                            [sure](bool yes) { sure.set(yes); });
    // A no frees the buttons again; a yes keeps them locked while the voyage is being quit. The
    // answer stays false.
    onceFlag = co_await sure;
    if (!onceFlag) co_return;
    co_await activity->quitActivity(VoyageTreasureActivity::QuitType::Death);
    Close();
}
