/*
 * Covers the way into the voyage with a loading bar while the content is updated and the player
 * joins. Touches stay locked and the top bar hidden until that is over. The callback is called at
 * the end whether joining worked or not, so the scene has to look at the state itself. The flow
 * belongs to the ActivityManager and not to the popup, which may be missing and is tested before
 * each use.
 */
#include "game/activities/voyage/voyage_loading_controller.h"

#include "engine/base/clock.h"
#include "game/activities/activity_manager.h"
#include "game/activities/voyage/voyage_treasure_activity.h"
#include "game/content/download/download_manager.h"
#include "game/content/res_manager.h"
#include "game/core/event_manager.h"
#include "game/hud/top_ui_controller.h"
#include "game/login/skerrin_progress_bar.h"
#include "game/net/net_manager.h"
#include "game/ui/ui_manager.h"
#include "game/ui/ui_tips_base.h"
#include "game/ui/until_answered.h"

// The bar of the loader. The picture behind it goes with it.
class VoyageLoadingPopController : public UITipsBase {
public:
    void Open();
    Flow<> runToEnd();
    void destroyed() override;

private:
    Field<SkerrinProgressBar> progressBar{this, "progressBar"};
    Ref<Object> voyageLoadingScene;
};

void VoyageLoadingPopController::Open() {
    UITipsBase::Open();
    // The picture is an object apart from the popup, so destroyed has to remove it. If its prefab
    // can't be loaded the object just stays empty.
    voyageLoadingScene = Object::create("VoyageLoadingScene");
    if (const Ref<Template> view = ResManager::Instance().LoadScenePrefab("Loading", "VoyageLoading"))
        view->instantiate(voyageLoadingScene.get());
    progressBar->Begin();
    // Stops at 90, and runToEnd fills up the rest once the player has joined.
    progressBar->autoProgress(0, 90, 15);
}

Flow<> VoyageLoadingPopController::runToEnd() {
    const Later<bool> full;
    progressBar->quickAutoProgress([full] { full.set(true); });
    co_await full;
}

void VoyageLoadingPopController::destroyed() {
    if (voyageLoadingScene) voyageLoadingScene->destroy();
}
REGISTER_COMPONENT(VoyageLoadingPopController);

void VoyageLoadingController::startLoading(std::function<void()> callback) {
    run(ActivityManager::Instance(), load(std::move(callback)));
}

Flow<> VoyageLoadingController::load(std::function<void()> callback) {
    UIManager& ui = UIManager::Instance();
    if (ui.topUIController) ui.topUIController->Hide();
    EventManager::Instance().TriggerEvent(EventKeys::OnEnterVoyageScene);
    Hold lock = ui.LockTouches();
    const Ref<VoyageLoadingPopController> popup = ui.Open<VoyageLoadingPopController>();

    co_await DownloadManager::Instance().checkUpdateInGame();
    // After a failure the bar isn't filled, and the player reads a notice about the timeout
    // instead.
    if (!co_await join()) co_await noticeRead(NetManager::timeOutText(NetManager::TimeoutReason::Timeout));
    else if (popup) co_await popup->runToEnd();

    if (ui.topUIController) ui.topUIController->Show();
    // Touches are free again before the callback, which may already show the next screen.
    lock.release();
    if (popup) popup->Close();
    callback();
}

// False when the player should have joined by now and hasn't. The scene sends them back then.
Flow<bool> VoyageLoadingController::join() {
    constexpr double patience = 15;
    const auto mustJoin = [] {
        const auto voyage = VoyageTreasureActivity::getVoyageTreasureActivity();
        // True only for a voyage the player can join and hasn't. Without a voyage, before its
        // island or with an unfit version there is nothing to wait for, and join succeeds at once.
        return voyage && voyage->reachIsland() && voyage->isMeetVersion() && !voyage->isJoinActivity();
    };
    if (mustJoin()) ActivityManager::Instance().joinActivity();
    // The voyage is looked up anew in each frame, so the wait also ends if it goes away. Joining
    // after 2 seconds ends it then, and after 15 it gives up with false.
    for (const double end = Clock::time() + patience; mustJoin() && Clock::time() < end;)
        co_await nextFrame();
    co_return !mustJoin();
}
