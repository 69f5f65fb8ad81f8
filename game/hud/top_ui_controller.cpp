/*
 * Keeps the bar in step with where the player is: the slot, the island or the daily wheel.
 * OpenAndInit opens the panel and has EnterScene fill it, while Init sets up the listeners, the
 * one-second timer and the saved offsets of the groups. After that, events drive it: arrivals and
 * departures choose buttons and entrances through showWays and showEntrancesOfSlot, and changed
 * items refresh their counters. Taps on the ways out first ask Leaving whether the player may go.
 * The swipe tutorial shares _guidingSwipeToIsland with the menu and island buttons, which ignore
 * taps until the island is entered.
 */
#include "game/hud/top_ui_controller.h"

#include "engine/drawing/screen.h"
#include "engine/world/timer.h"
#include "game/analytics/log_manager.h"
#include "game/app/game_manager.h"
#include "game/app/scenes/scene_manager.h"
#include "game/content/res_util.h"
#include "game/core/event_manager.h"
#include "game/data/profile_manager.h"
#include "game/data/records/island_message.h"
#include "game/flow/daily_wheel/daily_wheel_manager.h"
#include "game/hud/leaving.h"
#include "game/island/island_helper.h"
#include "game/island/player_island_manager.h"
#include "game/menu/menu_controller.h"
#include "game/slot/slot_manager.h"
#include "game/social/facebook_manager.h"
#include "game/social/gifts_manager.h"
#include "game/social/island_message_manager.h"
#include "game/store/ad_manager.h"
#include "game/ui/guide/guide_util.h"
#include "game/ui/guide/ui_guider.h"
#include "game/ui/ui_manager.h"

REGISTER_COMPONENT(TopUIController);

namespace {

void setRedPoint(const Object& button, int num) {
    // A button without a red point is left alone.
    if (auto* dot = button.inChildren<RedPointController>()) dot->SetNum(num);
}

void enableSpinButton(bool enabled) {
    if (const auto slot = GameManager::Instance().slotManager) slot->spinBtn->setClickEnabled(enabled);
}

void showSlot(bool shown) {
    if (const auto slot = GameManager::Instance().slotManager) slot->object().setActive(shown);
}

}  // namespace

void TopUIController::OpenAndInit() {
    UIManager& ui = UIManager::Instance();
    ui.topUIController = ui.Open<TopUIController>();
    if (!ui.topUIController) {
        // Tells the two causes apart in the log: the package file is there but the panel didn't
        // open, or the file itself is missing.
        const bool exists = Files::exists(ResUtil::PackageFile("UI/topui.ab"));
        LogManager::Instance().logError(exists ? "Android TopUI Exist" : "Android TopUIIsNull",
                                        exists ? "" : "UI/topui.ab is missing");
        // A second and last try. If it fails too, the pointer stays empty, EnterScene is skipped
        // and Current gives null.
        ui.topUIController = ui.Open<TopUIController>();
    }
    if (ui.topUIController) ui.topUIController->EnterScene();
}

TopUIController* TopUIController::Current() {
    // InstanceExists is asked first, so that Instance is not called while there is no manager.
    return UIManager::InstanceExists() ? UIManager::Instance().topUIController.get() : nullptr;
}

void TopUIController::Init() {
    IsPermanent = true;
    RegisterEvents();
    refreshAttackProtect();
    // Runs for as long as the bar exists; refreshTimer returns at once while no protection is set.
    every(*this, 1, [this] { refreshTimer(); });
    initEdges();
    // Stacks the columns anew when the screen changes, as their scale depends on its height.
    Screen::fit(*this, [this] { stackColumns(); });
}

// Several of these handlers are also called directly, so they have to bear repetition.
// BuildRandomBuilding leads to refreshAttackProtect, which reads the end time from local storage:
// it must be stored before the event is raised.
void TopUIController::RegisterEvents() {
    using Bar = TopUIController;
    const std::pair<std::string_view, EventListener> listeners[] = {
        {EventKeys::OnOpenMenu, {this, &Bar::OnMenuOpen}},
        {EventKeys::ItemChanged, {this, &Bar::OnItemChanged}},
        {EventKeys::OnEnterPlayerIsland, {this, &Bar::OnEnterPlayerIsland}},
        {EventKeys::OnExitPlayerIsland, {this, &Bar::OnExitPlayerIsland}},
        {EventKeys::OnPurchaseSuccess, {this, &Bar::Refresh}},
        {EventKeys::GiftsCountRefresh, {this, &Bar::refreshMenuRedPoint}},
        {EventKeys::FriendCountRefresh, {this, &Bar::refreshMenuRedPoint}},
        {EventKeys::OnEnterDailyWheel, {this, &Bar::OnEnterDailyWheel}},
        {EventKeys::OnExitDailyWheel, {this, &Bar::OnExitDailyWheel}},
        {EventKeys::OnInitDailyWheel, {this, &Bar::OnInitDailyWheel}},
        {EventKeys::JoinActivity, {this, &Bar::onJoinActivity}},
        {EventKeys::CreateNewActivity, {this, &Bar::onCreateNewActivity}},
        {EventKeys::CreateNewTriggerPack, {this, &Bar::createPackIcon}},
        {EventKeys::RemoveTriggerPack, {this, &Bar::removeTriggerPack}},
        {EventKeys::UpdateActivityIconPos, {this, &Bar::updateActivityIconPos}},
        {EventKeys::BuildRandomBuilding, {this, &Bar::refreshAttackProtect}},
    };
    for (const auto& [event, listener] : listeners) EventManager::Instance().AddListener(event, listener);
}

// As over the slot; the island and the wheel say so when they show instead.
void TopUIController::EnterScene() {
    islandShopEntry->Init(*this);
    islandProgressController->Init(*this);
    showEntrancesOfSlot();
    showWays(true);
    RefreshGuide();
    Refresh();
    // This and the next call add only the icons that are missing, so entering the scene again
    // makes no doubles.
    createPackIcon();
    createActivityIcon(true);

    AdManager::Instance().init();
    videoSpinController->init();
    videoCoinController->init();
    equipEntrance->init();
    GiftsManager::Instance().initGiftsRedCount();
}

void TopUIController::Refresh() {
    starCtrl->Refresh();
    refreshShield();
    islandShopEntry->Refresh();
    cardEntry->Refresh();
    equipEntrance->object().setActive(GuideUtil::IsGuideFinished(GuideStep::EquipEntry));
}

void TopUIController::RefreshGuide() {
    menuBtnObj->setActive(GuideUtil::IsServerGuideFinish());
    OnInitDailyWheel();
}

void TopUIController::refreshIslandRedDot() {
    setRedPoint(*buttonGoIsland, IslandHelper::GetCanUpgradeBuildingNum());
}

void TopUIController::refreshMenuRedPoint() {
    // One number for gifts and new friends together, which is why the events of both lead here.
    setRedPoint(*menuBtnObj,
                GiftsManager::Instance().GiftsCount() + FacebookManager::Instance().newFriendCount);
}

void TopUIController::OnMenuOpen(const OpenMenuEventParam& menu) {
    if (menu.OpenStatus == 1) Hide();
    if (menu.OpenStatus == 3) Show();
}

void TopUIController::OnItemChanged(const ItemChangeEventParam& change) {
    // How many buildings can be upgraded depends on the coins.
    if (change.ItemType == ItemType::Coin) refreshIslandRedDot();
    if (change.ItemType == ItemType::Star) starCtrl->Refresh();
    if (change.ItemType != ItemType::Shield) return;

    // The values are copied into the timer's function, because `change` is a reference to the
    // event's parameter and may be gone when it runs. The row isn't refreshed yet: showShieldAnim
    // finds the empty places by the icons that are still hidden.
    if (change.anim) {
        // The reply of the spin that won them has the spare ones among its spins already.
        after(*this, 0.15,
              [this, won = change.itemNum, spare = change.toSpin] { showShieldAnim(won, spare); });
    } else {
        refreshShield();
        // Without a flight the spare shields turn into spins here. Doing this in the animated
        // branch too would count them twice.
        if (change.toSpin > 0) KProfileManager::Instance().AddSpins(change.toSpin);
    }
}

void TopUIController::OnEnterPlayerIsland() {
    // The hint being visible means that GuideSwipeUp is waiting for this arrival. What it set is
    // undone here: the hint, the locked spin button and the flag that blocks the menu and island
    // buttons.
    if (guideSwipeUp->isActive()) {
        guideSwipeUp->setActive(false);
        enableSpinButton(true);
        _guidingSwipeToIsland = false;
        GuideUtil::SetGuideFinished(GuideStep::NewbieEnd);
        LogManager::Instance().LogNewbie("swipe_build");
    }
    LogManager::Instance().LogBeginner("player_island", "enter");

    // Hidden again by showEntrancesOfSlot on the way out.
    if (!KProfileManager::Instance().ReachedMaxIsland()) islandShopEntry->Show();
    equipEntrance->setPosition(0, 125, 1);
    showWays(false);
    videoSpinController->hideEntrance();
    cardEntry->Hide();
    // Set up anew on each arrival, before it may show; it stays hidden until the step for avatar
    // and name is done.
    islandProgressController->Init(*this);
    if (GuideUtil::IsGuideFinished(GuideStep::AvatarAndName)) islandProgressController->Show();
    else islandProgressController->Hide();
}

void TopUIController::OnExitPlayerIsland() {
    if (guideSwipeDown->isActive()) {
        guideSwipeDown->setActive(false);
        LogManager::Instance().LogNewbie("text_nocoins");
    }
    // Lifts the block of GuideSwipeDown whether or not its hint is still visible, so that the shop
    // entry works on the next visit.
    DisableClickingIslandShopEntry = false;
    UIGuider::Instance().Hide();
    videoCoinController->hideEntrance();
    showEntrancesOfSlot();
    showWays(true);
}

// Hides the slot until OnExitDailyWheel shows it again. The rest repeats the clean-up for leaving
// the island, so the bar looks the same from wherever the player comes.
void TopUIController::OnEnterDailyWheel() {
    showSlot(false);
    DisableClickingIslandShopEntry = false;
    UIGuider::Instance().Hide();
    videoSpinController->hideEntrance();
    videoCoinController->hideEntrance();
    showEntrancesOfSlot();
    showWays(false);
}

void TopUIController::OnExitDailyWheel() {
    showSlot(true);
    showWays(true);
}

void TopUIController::OnInitDailyWheel() {
    buttonGoDailyWheel->setActive(DailyWheelManager::Instance().canShowEntrance());
}

// From the slot the player can go to the island and the wheel, from those only back.
void TopUIController::showWays(bool atSlot) {
    buttonGoSlots->setActive(!atSlot);
    buttonGoIsland->setActive(atSlot);
    buttonGoDailyWheel->setActive(atSlot && DailyWheelManager::Instance().canShowEntrance());
    // The count may have changed in the place just left, so the dot is brought up to date at each
    // change.
    refreshIslandRedDot();
}

void TopUIController::showEntrancesOfSlot() {
    islandShopEntry->Hide();
    islandProgressController->Hide();
    // Takes back the position that OnEnterPlayerIsland gave.
    equipEntrance->setPosition(-13, -15, 1);
    cardEntry->Show();
}

void TopUIController::OnClickMenu() {
    // The menu can be opened over the slot and over the island, so both are asked, whereas the
    // buttons below ask only about the place they leave.
    if (!_guidingSwipeToIsland && Leaving::slotAllows() && Leaving::islandAllows())
        UIManager::Instance().Open<MenuController>();
}

void TopUIController::onClickSlotsButton() {
    if (Leaving::islandAllows()) GameManager::Instance().SwitchToSlot();
}

void TopUIController::onClickIslandButton() {
    if (!_guidingSwipeToIsland && Leaving::slotAllows()) GameManager::Instance().SwitchToIsland();
}

void TopUIController::onClickDailyWheel() {
    if (Leaving::slotAllows()) DailyWheelManager::Instance().switchDailyWheel();
}

void TopUIController::OnClickIslandShop() {
    const auto island = GameManager::Instance().playerIslandManager;
    // A tap without an island manager does nothing, nor does one while the swipe-down hint blocks
    // the shop.
    if (island && !DisableClickingIslandShopEntry) island->ShowShop(PlayerIslandManager::OpenType::ShopEntry);
}

void TopUIController::OnIslandMsgRealTime() {
    IslandMessageManager::Instance().TestPushMessage(
        IslandMessage::Parse(Json{{"player", {{"name", "testAttack"}}},
                                  {"addedStars", -1},
                                  {"attackResult", 1},
                                  {"buildingType", 0},
                                  {"buildingLevel", 11}}));
}

void TopUIController::GuideSwipeDown() {
    // The shop entry stays blocked until OnExitPlayerIsland or OnEnterDailyWheel clears this.
    DisableClickingIslandShopEntry = true;
    UIGuider::Instance().GuideDialog(GuideDialogId::Swipe, true);
    guideSwipeDown->setActive(true);
}

// Who has found the island between the popups before it needs no hint: only an arrival would end that.
void TopUIController::GuideSwipeUp(std::function<void()> onFinish) {
    const auto isThere = [] { return SceneManager::Instance().getShowSceneName() == "island"; };
    // Copies onFinish, as the dialog may call this long after GuideSwipeUp has returned.
    const auto confirmed = [=, this] {
        GuideUtil::SetGuideFinished(GuideStep::SwipeToIsland);
        // Asked again although the last lines ask it too: the player may reach the island while
        // the dialog is open. Then no arrival is left to clear the hint and the flag, so the
        // tutorial ends right here.
        if (isThere()) {
            GuideUtil::SetGuideFinished(GuideStep::NewbieEnd);
        } else {
            guideSwipeUp->setActive(true);
            enableSpinButton(false);
            // This flag, the hint and the locked spin button belong together; OnEnterPlayerIsland
            // resets the three.
            _guidingSwipeToIsland = true;
        }
        // Called on both ways, and without waiting for the swipe itself.
        if (onFinish) onFinish();
    };
    // On the island already, the dialog is skipped and the step counts as confirmed.
    if (isThere()) confirmed();
    else UIGuider::Instance().GuideDialog(GuideDialogId::SwipeToIsland, false, confirmed);
}
