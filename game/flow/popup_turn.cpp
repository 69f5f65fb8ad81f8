/*
 * Makes what opens unasked wait until nothing is in its way. mayOpen judges the moment by adverts,
 * touches, the top screen, the scene, the slot and the living Turn objects; nextTurn repeats that
 * test frame by frame and then hands out a Turn. openInTurn does the same in a routine of the
 * asker, while untilUncovered and untilNothingIsOpen only wait and take no turn.
 */
#include "game/flow/popup_turn.h"

#include <algorithm>

#include "game/app/game_manager.h"
#include "game/app/scenes/scene_manager.h"
#include "game/slot/slot_manager.h"
#include "game/slot/spin_layer.h"
#include "game/store/ad_manager.h"
#include "game/ui/ui_manager.h"

// Null for an asker that is no component or lies in no popup; mayOpen then demands that no screen
// is open and no turn is taken.
static UIPopupBase* popupOf(const Owner& asker) {
    const auto* part = dynamic_cast<const Component*>(asker.get());
    return part ? part->object().inParents<UIPopupBase>() : nullptr;
}

// The first popups of a login come while the player's scene is still being prepared.
static bool isAtHome() {
    // A scene manager that doesn't exist yet counts as None, and so as home.
    const SceneType scene =
        SceneManager::InstanceExists() ? SceneManager::Instance().CurrSceneType() : SceneType::None;
    return scene == SceneType::Player || scene == SceneType::None;
}

static bool isSlotIdle() {
    const Ref<SlotManager> slot = GameManager::Instance().slotManager;
    return slot && slot->spinController->getSlotState() == KSlotState::ready &&
           !slot->spinController->isAutoSpin();
}

static bool mayOpen(const Owner& asker, Moment moment) {
    if (!UIManager::InstanceExists()) return false;  // the game restarts
    if (AdManager::InstanceExists() && AdManager::Instance().isShowingAd()) return false;
    if (!UIManager::Instance().TakesTouches()) return false;  // what is under way may lead elsewhere
    const UIBase* top = UIManager::Instance().TopScreen();
    // Decided before the test for a taken turn, so it also opens while somebody else has one.
    if (moment == Moment::OverAll)
        return top || isSlotIdle() || SceneManager::Instance().CurrSceneType() == SceneType::Voyage;
    // Also comes before that test: the popup may have been opened within a turn that lasts until
    // it closes, and its parts would wait for that in vain.
    if (const UIPopupBase* own = popupOf(asker)) return top == own && !own->IsClosing();
    if (top || Turn::isTaken()) return false;
    return moment == Moment::AnyMode || (isAtHome() && (moment == Moment::AtHome || isSlotIdle()));
}

std::vector<Ref<UIBase>> openScreens() {
    std::vector<Ref<UIBase>> open;
    for (UIBase* screen : UIManager::Instance().object().allInChildren<UIBase>(false))
        open.emplace_back(screen);
    return open;
}

Flow<> untilUncovered(std::vector<Ref<UIBase>> before) {
    const auto isCovered = [&] {
        // Without a UI manager nothing covers anything, so the wait ends at a restart.
        const UIBase* top = UIManager::InstanceExists() ? UIManager::Instance().TopScreen() : nullptr;
        return top && std::ranges::none_of(before, [&](const auto& screen) { return screen == top; });
    };
    while (isCovered()) co_await nextFrame();
}

static Flow<> untilItStays(std::function<bool()> isFree) {
    constexpr int settled = 3;  // frames, in which what has closed may open what follows it
    // One busy frame sets the count back to 0: after free, free, busy it takes three more free
    // frames in a row.
    for (int free = 0; free < settled; free = isFree() ? free + 1 : 0) co_await nextFrame();
}

Flow<> untilNothingIsOpen() {
    return untilItStays([] {
        return !UIManager::InstanceExists() ||
               (!UIManager::Instance().TopScreen() && UIManager::Instance().TakesTouches());
    });
}

Flow<Turn> nextTurn(Owner asker, Moment moment) {
    // Whoever may open now loses no frame; whoever is refused once has to see the settled frames
    // too.
    if (!mayOpen(asker, moment)) co_await untilItStays([&] { return mayOpen(asker, moment); });
    co_return Turn();
}

static Flow<> playInTurn(Owner asker, std::function<void()> open, Moment moment) {
    // The turn lasts only for the call of open. After that, a screen it has opened holds the
    // others back by lying on top.
    const Turn turn = co_await nextTurn(asker, moment);
    open();
}

void openInTurn(const Owner& asker, std::function<void()> open, Moment moment) {
    run(asker, playInTurn(asker, std::move(open), moment));
}
