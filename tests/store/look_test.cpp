/*
 * Opens the store's windows one after another at three screen sizes and checks that each stands
 * alone as a popup and that the game reports no layout blemishes. Every window is opened, given
 * time to settle, checked, optionally saved as a picture and closed again, so that the next one
 * starts from an empty screen. The size is set before the game starts.
 */
#include "engine/drawing/camera.h"
#include "engine/drawing/screen.h"
#include "game/store/ads/ad_fix_building_controller.h"
#include "game/store/ads/ad_reward_controller.h"
#include "game/store/ads/ad_wheel_controller.h"
#include "game/store/gem_shop/gem_shop_main_controller.h"
#include "game/store/shelves/chest_offers.h"
#include "game/store/shelves/small_stores.h"
#include "game/store/shelves/top_ups.h"
#include "game/ui/guide/guide_util.h"
#include "tests/store/store_test.h"

namespace {

// The parameter is the width and height of the screen in pixels.
struct StoreLook : StoreTest, testing::WithParamInterface<std::pair<int, int>> {};

// With SCREENSHOTS=folder each is drawn too.
TEST_P(StoreLook, EveryScreenFits) {
    Screen::resize(GetParam().first, GetParam().second);
    ASSERT_TRUE(startsOn(4, "gem_shop,cards_boom"));
    GuideUtil::SetGuideFinished(GuideStep::EquipEntry);
    // The lambdas capture nothing, which lets them be kept as plain function pointers; a captured
    // variable would no longer compile here.
    const std::pair<const char*, void (*)()> screens[] = {
        {"store", [] { StoreController::createAndPopup(StoreController::OpenType::EquipChests); }},
        {"chest", [] { ui().Open<StoreChestInfoController>(store().getChestProducts()[1], false); }},
        {"equip_chest",
         [] { ui().Open<StoreEquipChestInfoController>(store().getEquipChestProducts()[2], false); }},
        {"gems", [] { StoreGemController::createAndPopup(); }},
        {"voyage_gems",
         [] {
             StoreVotGemController::createAndPopup({product("gems1"), product("gems2"), product("gems3")},
                                                   {});
         }},
        {"quest", [] { StoreZezizoController::createAndPopup(store().getProducts(ItemType::Coin)); }},
        {"gem_top_up", [] { ReplenishGemController::createAndPopup(product("gems2")); }},
        {"more_spins", [] { MoreSpinController::createAndPopup(AdManager::SLOT_SCENE); }},
        {"pet",
         [] {
             StorePetController::createAndPopup(ItemType::PetFoodComm,
                                                store().getDiscountProducts(ItemType::PetFoodComm));
         }},
        {"top_up", [] { ReplenishController::createAndPopup(product("boomcoins2")); }},
        {"first_charge", [] { FirstChargeController::createAndPopup(product("firstcharge")); }},
        {"more_coins", [] { MoreCoinController::createAndPopup(AdManager::ISLAND_SCENE); }},
        {"repair", [] { AdFixBuildingController::createAndPopup([](int) {}); }},
        {"wheel", [] { AdWheelController::createAndPopup(); }},
        {"gem_shop", [] { GemShopActivity::getGemShopActivity()->showIntroducePopup(); }},
        {"bought", [] { store().buyProduct(product("firstcharge")); }},
    };
    for (const auto& [name, open] : screens) {
        open();
        pass(1.5);
        // The count must be exactly 1: 0 means the window didn't open, and 2 that the one before
        // it is still there or that something came on top.
        EXPECT_EQ(ui().PopupCount(), 1) << name;
        EXPECT_THAT(state()["blemishes"], IsEmpty()) << name;
        // File names carry the height but not the width, as in store_1136.png. The heights below
        // all differ; two sizes of equal height would overwrite each other's pictures.
        if (const char* folder = std::getenv("SCREENSHOTS"))
            Files::write(fmt::format("{}/{}_{}.png", folder, name, GetParam().second),
                         readScreen()->encodePng());
        for (UIPopupBase* popup : ui().object().allInChildren<UIPopupBase>(false)) popup->Close();
        pass(1);
    }
}
INSTANTIATE_TEST_SUITE_P(, StoreLook,
                         testing::Values(std::pair{640, 1136}, std::pair{640, 1400}, std::pair{768, 1024}));

}  // namespace
