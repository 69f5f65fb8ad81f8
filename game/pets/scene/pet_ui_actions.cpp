// What the player does with the pet in front.
#include "game/app/camera/screen_swiper.h"
#include "game/app/scenes/scene_manager.h"
#include "game/core/event_params.h"
#include "game/flow/popup_order.h"
#include "game/pets/pet_manager.h"
#include "game/pets/scene/pet_cell_item_controller.h"
#include "game/pets/scene/pet_skill_info_controller.h"
#include "game/pets/scene/pet_ui_controller.h"
#include "game/store/ad_manager.h"
#include "game/store/shelves/small_stores.h"
#include "game/store/store_controller.h"
#include "game/store/store_manager.h"
#include "game/ui/guide/guide_util.h"
#include "game/ui/guide/ui_guider.h"
#include "game/ui/locale/locale_manager.h"
#include "game/ui/tips.h"
#include "game/ui/ui_manager.h"

// Anything but PetExp is answered with the stock of common food, so callers have to sort out the
// free kinds themselves.
static int32_t supplyOf(ItemType supply) {
    return supply == ItemType::PetExp ? PetManager::Instance().getPetExp()
                                      : PetManager::Instance().getPetFoodComm();
}

void PetUIController::onClickFreeFood() {
    // Less than one full second of waiting counts as free already; before that the food costs a
    // video.
    eat(secondsToFreeFood() < 1 ? ItemType::PetFoodFree : ItemType::PetFoodFreeAd);
}

void PetUIController::eat(ItemType foodType) {
    if (isBusy()) return;
    const bool isBought = foodType == ItemType::PetFoodComm || foodType == ItemType::PetExp;
    // The order of the checks matters: a pet that is not the chosen one gets a hint first, so the
    // player is not sent to the store or into a video for a pet that can't be fed.
    if (PetManager::Instance().getPetInBattle() != petShowId) {
        SmallTipController::createAndPopup(LocaleManager::L(EnumTextKey::pet_food_select),
                                           stage->toWorld({0, 340, 0}), true, {450, 120});
    } else if (isBought && supplyOf(foodType) < 1) {
        gotoStore(foodType);
    } else if (foodType == ItemType::PetFoodFreeAd) {
        // By the time the video ends the screen may be gone, busy or showing a pet that is still
        // in its egg, so all of this is tested again before feeding.
        AdManager::Instance().showRewardVideo(AdManager::FREE_PET_FOOD, [screen = Ref(*this)](bool rewarded) {
            if (rewarded && screen && !screen->isBusy() && screen->bottomNode->isActive())
                run(*screen, screen->feed(ItemType::PetFoodFreeAd));
        });
    } else {
        run(*this, feed(foodType));
    }
}

// Asks the server first and plays the result afterwards. netFlag is up during the request and
// AnimFlag during the animations; a way out that left AnimFlag up would make the pets deaf to
// taps.
Flow<> PetUIController::feed(ItemType foodType) {
    netFlag = true;
    const std::optional<int> diffStar = co_await PetManager::Instance().feedPet(petShowId, foodType);
    netFlag = false;
    // Only an empty answer stops here; 0 stars is a valid one and goes on.
    if (!diffStar) co_return;

    const bool isExp = foodType == ItemType::PetExp;
    AnimFlag = true;
    refreshBtns();
    if (isExp) co_await showEatExpAnim();
    else co_await showEatFoodAnim(foodType);
    // Needs petInfo as it was before the meal, to tell whether a level was gained. That is why
    // refreshPetInfo, which replaces it, comes after.
    co_await progressAnim(*diffStar);
    refreshPetInfo();
    if (!isExp) co_await showPetActiveAnim();
    AnimFlag = false;

    const ItemType supply = isExp ? ItemType::PetExp : ItemType::PetFoodComm;
    // The store opens by itself only when the guide has nothing to add and the stock is used up.
    // Free food looks at the stock of common food here.
    if (!guideAfterFeeding(foodType) && supplyOf(supply) < 1) gotoStore(supply);
}

void PetUIController::gotoStore(ItemType foodType) {
    // Discounted products have a popup of their own; without any the common store opens at the
    // pets.
    const auto products = StoreManager::Instance().getDiscountProducts(foodType);
    if (products.empty()) StoreController::createAndPopup(StoreController::OpenType::Pets);
    else StorePetController::createAndPopup(foodType, products);
    PetManager::Instance().logFeed(petShowId, foodType, false, false);
}

void PetUIController::onClickAdd() {
    if (!isBusy()) StoreController::createAndPopup(StoreController::OpenType::Pets);
}

Flow<> PetUIController::onSelect() {
    if (isBusy()) co_return;
    netFlag = true;
    const bool chosen = co_await PetManager::Instance().setPetInBattle(petShowId);
    netFlag = false;
    if (!chosen) co_return;

    AnimFlag = true;
    // Comes before the clip, so that the mark of the chosen pet changes at once and not after the
    // move.
    refreshPetInfo();
    co_await frontCell().petSelect();
    AnimFlag = false;
}

void PetUIController::onHatchEgg(int petId) {
    // Each cell reports its own id, so a tap on an egg beside the one in front does nothing.
    if (!isBusy() && petId == petShowId) run(*this, hatch());
}

Flow<> PetUIController::hatch() {
    netFlag = true;
    const bool hatched = co_await PetManager::Instance().hatchEgg(petShowId);
    netFlag = false;
    if (!hatched) co_return;

    AnimFlag = true;  // until the player has collected it
    refreshBtns();
    // The guide step is finished only now that the egg has hatched; after a failed request the
    // hand stays.
    if (petShowId == PetId::Parrot && !GuideUtil::IsGuideFinished(GuideStep::PetClickEgg)) {
        UIGuider::Instance().Hide();
        GuideUtil::SetGuideFinished(GuideStep::PetClickEgg);
    }
    lockNode->setActive(false);
    co_await frontCell().petAppear();
    co_await showUnlockAnim();
}

// Ends what hatch has begun: it clears away the congratulation, brings the panels back and lowers
// AnimFlag. hatchPetId must become 0 before refreshArrows, which hides both arrows as long as an
// egg is waiting.
Flow<> PetUIController::onClickCollect() {
    for (Object* node : {&*congratulationNode, &*nameUnlockNode, &*unlockTipLabel, &*collectNode})
        node->setActive(false);
    // The new record counts as hatched, so this switches on the two panels that slide in below.
    refreshPetInfo();
    frontCell().petIdle();
    topRightNode->setActive(true);

    // Starts the panel away from its place and moves it home: -340 begins 340 below it, 120 begins
    // 120 above. The saved layout is put back at the end, since the tween sets plain positions.
    const auto slideIn = [](Object& panel, float from) {
        const Layout home = panel.layout();  // at its edge, which moves with the window
        const Vec3 end = panel.position();
        panel.setPosition(end + Vec3(0, from, 0));
        return Tween(moveTo(panel, end, 0.5).onDone([&panel, home] { panel.setLayout(home); }));
    };
    // Not awaited; it takes as long as the slide of the bottom panel, which the flow does wait
    // for.
    slideIn(*topLeftNode, 120);
    co_await slideIn(*bottomNode, -340);
    AnimFlag = false;
    hatchPetId = 0;
    refreshArrows();
    co_await guideFood();
}

Flow<> PetUIController::changePet(int step) {
    const int next = petShowId + step;
    // The row does not wrap around: a step beyond the first or last pet is ignored, as is any step
    // while an egg waits to be hatched.
    if (isBusy() || hatchPetId > 0 || next < 1 || next > PetManager::petMax) co_return;
    // Set before the animation, which moves the cells to their places for the new pet; the panels
    // follow once it has ended.
    petShowId = next;
    AnimFlag = true;
    co_await petChangeAnim();
    AnimFlag = false;
    refreshPetInfo();
}

void PetUIController::onSwiped(const SwipingScreenEventParam& swipe) {
    if (swipe.Direction == ScreenSwipeDirection::Left) run(*this, changePet(1));
    if (swipe.Direction == ScreenSwipeDirection::Right) run(*this, changePet(-1));
}

Flow<> PetUIController::onClickInfo() {
    if (isBusy()) co_return;
    // Up as long as the tip is open, so that the pets ignore taps under it.
    AnimFlag = true;
    co_await closed(
        UIManager::Instance().Open<PetSkillInfoController>(petShowId, btnInfoNode->worldPosition()));
    AnimFlag = false;
}

void PetUIController::onClickBack() {
    // isBusy is asked first, so a press that is refused does not use up onceFlag. After that only
    // one press can switch the scene.
    if (!isBusy() && !std::exchange(onceFlag, true)) SceneManager::Instance().SwitchBack();
}
