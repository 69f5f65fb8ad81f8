// The island's part of the tutorial: the flag, the first house, its star, and later the way back here.

#include "game/analytics/log_manager.h"
#include "game/data/avatar_and_name_helper.h"
#include "game/data/profile_manager.h"
#include "game/flow/popup_order.h"
#include "game/hud/top_ui_controller.h"
#include "game/island/island_helper.h"
#include "game/island/player/set_avatar_controller.h"
#include "game/island/player_island_manager.h"
#include "game/island/view/island_controller.h"
#include "game/ui/guide/guide_util.h"
#include "game/ui/guide/ui_guider.h"
#include "game/ui/ui_manager.h"

namespace {

// Turns the dialog's callback into something a flow can wait for. The callback keeps a copy of
// confirmed, which shares its state with the one returned.
Later<bool> captainSays(GuideDialogId dialog, bool withoutMask) {
    const Later<bool> confirmed;
    UIGuider::Instance().GuideDialog(dialog, withoutMask, [confirmed] { confirmed.set(true); });
    return confirmed;
}

void guideSwipeUp() {
    if (auto* bar = TopUIController::Current()) bar->GuideSwipeUp();
}

// Out of spins, with coins for a second building that the newcomer has never gone back to build.
bool CanGuideToBuild() {
    const KProfileManager& player = KProfileManager::Instance();
    return player.IslandId() <= 1 && player.Spins() <= 0 && GuideUtil::IsServerGuideFinish() &&
           !GuideUtil::IsGuideFinished(GuideStep::SwipeToIsland) &&
           IslandHelper::GetCanUpgradeBuildingNum() >= 1 && player.Profile()->island->buildingCount == 1;
}

}  // namespace

// Ends the round once the guide shows, unlike checkGuideSwipeUp, which shows the same guide and
// lets the round go on.
Flow<Then> checkGuideToBuild(CheckRun&) {
    if (!CanGuideToBuild()) co_return Then::GoOn;
    guideSwipeUp();
    co_return Then::Stop;
}

Flow<Then> checkGuideSwipeUp(CheckRun&) {
    if (!GuideUtil::IsGuideFinished(GuideStep::SwipeToIsland)) guideSwipeUp();
    co_return Then::GoOn;
}

static const PopupCheck waysBackToTheIsland[] = {{LackSpinCheck::GuideToBuild, checkGuideToBuild},
                                                 {AfterGuideCheck::GuideSwipeUp, checkGuideSwipeUp}};

// Leads up to the tap that starts the first building. The FirstBuilding step itself is closed
// later, by EndBuild or OnRefused.
Flow<> PlayerIslandManager::firstGuide() {
    const Ref<BuildingController> house = GetBuildingCtrl(BuildingType::House);
    if (!house || IslandHelper::FirstBuildingBuilt() || GuideUtil::IsGuideFinished(GuideStep::IslandShop))
        co_return;
    if (_newIslandFlagAnimObj) co_return;  // the captain has greeted already
    _ctrl->hideOtherBuildingButton();
    co_await ShowNewIslandFlag(true);
    co_await captainSays(GuideDialogId::Welcome, false);
    LogManager::Instance().LogNewGuideBuild();
    LogManager::Instance().LogNewbie("text_begin");

    const Later<bool> tapped;
    UIGuider::Instance().GuideRect({house->quickBuildButton->object(), Vec2(200)},
                                   {.pointer = GuidePointer::Hand, .transparentMask = true},
                                   [tapped] { tapped.set(true); });
    co_await tapped;
    UIGuider::Instance().Hide();
    LogManager::Instance().LogNewbie("build");
    // The tap goes to the guide's callback, so the building's own action is started here.
    OnFixOrShowShop(*house);
}

// Started by EndBuild while the Star step is open. Without a top bar it returns before closing the
// step, so the next build tries again.
Flow<> PlayerIslandManager::GuideStar() {
    const Ref<TopUIController> bar = TopUIController::Current();
    if (!bar) co_return;
    LogManager& log = LogManager::Instance();
    log.LogNewGuideStar();
    // The shop entry stays shut while the dialog is up and is opened again once it is confirmed.
    bar->DisableClickingIslandShopEntry = true;
    Object& star = *bar->starCtrl->starTrans;
    // A star 80 high gives a vertical offset of -40. Touches don't hide the arrow; the call to
    // Hide below does.
    UIGuider::Instance().GuideCircle(
        star, {.pointer = GuidePointer::Arrow, .offset = {0, -star.size().y / 2}, .touchToHide = false});
    co_await captainSays(GuideDialogId::Star, true);

    bar->DisableClickingIslandShopEntry = false;
    UIGuider::Instance().Hide();
    GuideUtil::SetGuideFinished(GuideStep::Star);
    log.LogNewbie("text_star");
    const bool hasName = !KProfileManager::Instance().Profile()->fbId.empty();
    // If the popup opens, the flow ends here and leaves the AvatarAndName step open. A player with
    // a Facebook id, or a popup that fails to open, goes straight on to closing it.
    if (!hasName && UIManager::Instance().Open<SetAvatarController>()) co_return;

    if (hasName) log.LogNewGuideName("-1", AvatarAndNameHelper::Instance().GetSelfName(), "facebook_name");
    log.LogNewbie("name");
    GuideUtil::SetGuideFinished(GuideStep::AvatarAndName);
    bar->GuideSwipeDown();
}
