/*
 * Fetches the island's store data, waits until nothing newer covers the screen, then opens the
 * store and fills one list of shelves from StoreManager. refreshUI clears and rebuilds all
 * sections, and the titles and equipment cells it keeps serve the scrolling and the guide, so it
 * must run before either. A timer rebuilds the list when the coupon comes or goes, while a change
 * of items only moves the counters. Opening leaves the screen's reference and a logic scene in
 * StoreManager, which Close and DestroySelf take back.
 */
#include "game/store/store_controller.h"

#include <ranges>

#include "engine/world/timer.h"
#include "game/analytics/log_manager.h"
#include "game/app/scenes/scene_manager.h"
#include "game/core/device_helper.h"
#include "game/core/event_manager.h"
#include "game/core/release_order.h"
#include "game/data/profile_manager.h"
#include "game/flow/check_manager.h"
#include "game/flow/popup_turn.h"
#include "game/hud/widgets/counting_label.h"
#include "game/store/notices.h"
#include "game/store/packs/store_coupon.h"
#include "game/store/shelves/chest_offers.h"
#include "game/store/shelves/shop_look.h"
#include "game/store/shelves/store_shelves.h"
#include "game/store/store_manager.h"
#include "game/ui/guide/guide_util.h"
#include "game/ui/guide/guide_views.h"
#include "game/ui/guide/ui_guider.h"
#include "game/ui/locale/locale_manager.h"
#include "game/ui/ui_manager.h"
#include "game/ui/when_closed.h"

REGISTER_COMPONENT(StoreController);

// The lowest islands that show card chests and pet supplies; below them the section is left out,
// title and all.
static constexpr int cardChestIsland = 3, petFoodIsland = 4;

// When its data was late, the player may have opened something else since the tap.
static void openUncovered(std::vector<Ref<UIBase>> before, std::function<void()> open) {
    // The lists go in as parameters, not captures: parameters live in the coroutine's frame, while
    // captures would die with this temporary lambda at the first wait.
    run(StoreManager::Instance(), [](auto before, auto open) -> Flow<> {
        co_await untilUncovered(std::move(before));
        open();
    }(std::move(before), std::move(open)));
}

void StoreController::createAndPopup(OpenType openType, std::function<void()> openCallback,
                                     std::function<void()> closeCallback, std::string guideStep) {
    // openScreens is read now, at the tap, and not when the data comes, so screens opened during
    // the wait can be told from those that were there. With the data already loaded, the callback
    // runs within this call.
    StoreManager::Instance().getStoreData(
        KProfileManager::Instance().IslandId(), [=, before = openScreens()](std::int32_t errorCode) {
            if (errorCode != 0) {
                showErrorCode(errorCode);
                // No popup exists to wait for, so null is passed to have the close callback run
                // all the same.
                return whenClosed(nullptr, closeCallback);
            }
            openUncovered(before, [=] {
                // The open callback runs before the screen is made; storeUI is set only after Open
                // returns, so code run from within Open doesn't find it there yet.
                if (openCallback) openCallback();
                const auto popup = UIManager::Instance().Open<StoreController>(openType, guideStep);
                StoreManager::Instance().storeUI = popup;
                whenClosed(popup, closeCallback);
                LogManager::Instance().logShopShow(SceneManager::Instance().getShowSceneName());
            });
        });
}

void StoreController::Open(OpenType openType, std::string guideStep) {
    UIPopupBase::Open();
    // Comes first because refreshUI and scrollTo both work through shelves.
    shelves = tableView->getOrAdd<StoreShelves>();
    adaptUI();
    refreshUI();
    // refreshUI stores the state it builds with, so each change of the coupon costs one rebuild
    // and the other ticks cost a comparison.
    every(*this, 1, [this] {
        if (hasCoupon != StoreCoupon::isOn()) refreshUI();  // no price shows what it doesn't buy
    });
    EventManager::Instance().AddListener(EventKeys::ItemChanged, {this, &StoreController::OnItemChanged});
    // Pushed once per opening; DestroySelf takes it off again.
    StoreManager::Instance().pushLogicScene(StoreManager::LogicScene::shop);

    // A section that wasn't built has a null title, so the list stays at the top: asking for Pets
    // on island 3 scrolls nowhere.
    const Ref<Object> target = openType == OpenType::CardChests    ? cardChestTitle
                               : openType == OpenType::EquipChests ? equipChestTitle
                               : openType == OpenType::Pets        ? petTitle
                               : openType == OpenType::Gems        ? gemTitle
                                                                   : nullptr;
    if (target) shelves->scrollTo(*target);
    // The guide points at the third equipment chest, so with fewer than three it isn't started; an
    // empty step ends here too.
    if (guideStep.find("EquipChest") == guideStep.npos || storeEquipChestCellList.size() < 3) return;
    // The hole is cut where the cell stands once the screen has slid in.
    run(*this, [](StoreController& store, std::string step) -> Flow<> {
        // The lock lives in the coroutine's frame, so touches stay blocked until checkGuide has
        // put up its circle.
        const Hold lock = UIManager::Instance().LockTouches();
        // At least one frame passes before animPlaying is read, so the list has a frame to settle
        // even when no animation plays.
        do co_await nextFrame();
        while (store.animPlaying);
        store.checkGuide(step);
    }(*this, guideStep));
}

// The list keeps out of the notch.
void StoreController::adaptUI() {
    DeviceHelper& device = DeviceHelper::Instance();
    const float top = device.getSafeAreaOffset(1).y, bottom = device.getSafeAreaOffset(-1).y;
    Layout layout = tableView->layout();
    // With top at -90 and bottom at 30 the list moves by -30 and loses 120 of its height; around a
    // centred pivot the upper edge drops 90 and the lower one rises 30. The values are added to
    // the present layout, so a second call would shift it again.
    layout.offset.y += (top + bottom) / 2;
    layout.size.y += top - bottom;
    tableView->setLayout(layout);
}

// The order of the create calls is the order of the sections on the screen. Each title is assigned
// anew, so a section that has gone leaves null and not a title from the earlier build.
void StoreController::refreshUI() {
    hasCoupon = StoreCoupon::isOn();
    shelves->clear();
    // These refs point to cells of the shelves just cleared, and checkGuide counts on index 2
    // being the third cell of the present build.
    storeEquipChestCellList.clear();
    showCounters(false);
    createProductView("spins", ItemType::Spins);
    createCardChestView(true);
    cardChestTitle = createCardChestView(false);
    createProductView("coins", ItemType::Coin);
    equipChestTitle = createEquipChestView();
    gemTitle = createProductView("gems", ItemType::Gem);
    petTitle = CreatePetFoodExpView();
}

// Without products it returns before a title is made, so no empty heading is left. The section's
// name also picks the pictures: "coins" gives the title sprite "store_coins" and goes into each
// product's image name.
Object* StoreController::createProductView(std::string_view section, ItemType itemType) {
    const StoreManager::Products products = StoreManager::Instance().getProducts(itemType);
    if (products.empty()) return nullptr;
    const EnumTextKey name = itemType == ItemType::Coin  ? EnumTextKey::store_coins
                             : itemType == ItemType::Gem ? EnumTextKey::reward_gems
                                                         : EnumTextKey::store_spins;
    Object& title = shelves->addTitle(fmt::format("store_{}", section), LocaleManager::L(name));
    // The coupon is looked up by item type, but its percentage by product, so cells of one section
    // may differ.
    const StoreCoupon coupon = StoreCoupon::of(itemType);
    coupon.createCouponView(shelves->content());
    for (const auto& product : products)
        shelves->addCell<StoreCellController>().setProductData(
            product, shopImageName(section, product->productKey), coupon.percentOn(product->id));
    return &title;
}

// Called twice over the same chests, once as free ones and once for coins; only the heading and
// the flag given to the cells differ.
Object* StoreController::createCardChestView(bool adView) {
    const auto& chests = StoreManager::Instance().getChestProducts();
    if (chests.empty() || KProfileManager::Instance().IslandId() < cardChestIsland) return nullptr;
    const std::string name =
        adView ? LocaleManager::L("store_free_chests") : LocaleManager::L(EnumTextKey::store_chests);
    Object& title = shelves->addTitle("store_card_chests", name);
    // Three cells fill one shelf, so a fourth chest is left out and no second row begins.
    for (const auto& chest : chests | std::views::take(3))
        shelves->addCell<StoreChestCellController>().setProductData(chest, adView);
    return &title;
}

// Stays away until the guide to equipment is finished, whatever the server sent.
Object* StoreController::createEquipChestView() {
    const auto& chests = StoreManager::Instance().getEquipChestProducts();
    if (chests.empty() || !GuideUtil::IsGuideFinished(GuideStep::EquipEntry)) return nullptr;
    Object& title =
        shelves->addTitle("store_equip_chests", LocaleManager::L(EnumTextKey::store_equipment_chests));
    // emplace_back returns the stored ref, through which the cell is then filled, so the list
    // keeps the order on the shelf.
    for (const auto& chest : chests | std::views::take(3))
        storeEquipChestCellList.emplace_back(shelves->addCell<StoreEquipChestCellController>())
            ->setProductData(chest);
    return &title;
}

Object* StoreController::CreatePetFoodExpView() {
    const auto& products = StoreManager::Instance().GetPetProducts();
    if (products.empty() || KProfileManager::Instance().IslandId() < petFoodIsland) return nullptr;
    Object& title = shelves->addTitle("store_pet_food_exp", LocaleManager::L("store_pet_supplies"));
    for (const auto& product : products)
        shelves->addCell<StorePetCellController>().setProductData(product,
                                                                  shopImageName("pet", product->productKey));
    return &title;
}

// Without counting the numbers are set at once, as on a rebuild. With counting only a label whose
// number differs moves: if gems go from 40 to 50, coins and spins stay still.
void StoreController::showCounters(bool counting) {
    const std::pair<Text&, ItemType> counters[] = {
        {*coinLabel, ItemType::Coin}, {*energyLabel, ItemType::Spins}, {*gemLabel, ItemType::Gem}};
    for (const auto& [text, type] : counters) {
        CountingLabel& label = CountingLabel::of(text);
        const std::int64_t held = KProfileManager::Instance().held(type);
        if (!counting) label.show(held);
        else if (held != label.number()) label.countTo(held);
    }
}

void StoreController::checkGuide(const std::string& guideStep) {
    const Ref<StoreEquipChestCellController> cell = storeEquipChestCellList[2];
    // The hand belongs to the shared guider, so it is turned back to 0 when the guide ends;
    // otherwise the next guide would show it tilted.
    const auto turnHand = [](float degrees) {  // the cell is at the right edge: the hand comes from the left
        UIGuider::Instance().GetOrCreateArrowGuide().hand->setAngles({0, 0, degrees});
    };
    turnHand(-60);
    UIGuider::Instance().GuideCircle({*cell->infoNode, Vec2(90)},
                                     {.pointer = GuidePointer::Hand, .scale = 0.7f},
                                     [cell, guideStep, turnHand] {
                                         UIGuider::Instance().Hide();
                                         turnHand(0);
                                         // The cell is tested because the shelves may have been
                                         // rebuilt while the circle was up; the step counts as
                                         // finished either way.
                                         if (cell) cell->onGuideInfo();
                                         GuideUtil::SetGuideFinished(guideStep);
                                     });
}

void StoreController::Close() {
    // Compared with this, so a screen that closes late doesn't wipe the reference to a newer one.
    if (StoreManager::Instance().storeUI == this) StoreManager::Instance().storeUI = nullptr;
    UIPopupBase::Close();
}

void StoreController::DestroySelf() {
    // A screen already gone must not pop a second scene, and during a restart the managers called
    // below are being released, so only the base's part runs.
    if (!isAlive() || ReleasedAtRestart::isReleasing()) return UIPopupBase::DestroySelf();
    StoreManager::Instance().popLogicScene();
    UIPopupBase::DestroySelf();
    CheckManager::Instance().battlePassShowValueChanged();
}
