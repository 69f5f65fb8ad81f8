// Attack, raid and visit: the scenes on another player's island.

#include "game/app/scenes/scene_base.h"
#include "game/content/download/download_helper.h"
#include "game/content/screen_calls.h"
#include "game/data/records/target_info.h"
#include "game/hud/top_ui_controller.h"
#include "game/island/attack/attack_island_manager.h"
#include "game/island/raid/raid_island_manager.h"
#include "game/island/target_island_loader.h"
#include "game/island/visit/visit_island_manager.h"
#include "game/ui/notice_controller.h"
#include "game/ui/ui_manager.h"

// Loads the target's island and hands it to the manager of its mode; it is ready to be entered when that
// stands.
class TargetSceneBase : public SceneBase {
public:
    using SceneBase::SceneBase;

    void OnPrepareEnter(const SceneArgs& args) override;
    void OnEnter() override;
    void OnLeave() override;
    void Release() override;

protected:
    virtual TargetIslandManagerBase& CreateManager() = 0;
    virtual void OnIslandLoaded() {}

private:
    Flow<> InitIsland();
    void Fail();

    Shared<TargetInfo> targetInfo;
    Ref<TargetIslandManagerBase> targetIslandManager;
    Ref<TargetIslandLoader> loader;
    Routine loading;
};

// Either outcome reaches the scene manager through OnEnterReady or OnEnterFailed. The same target
// asked for again while its island still loads starts nothing new, because the running flow will
// report by itself.
void TargetSceneBase::OnPrepareEnter(const SceneArgs& args) {
    // InitIsland reads the island without a test of its own, so an incomplete target has to be
    // turned away here, before anything already loaded is touched.
    if (!args.target || !args.target->target || !args.target->island) return Fail();
    if (args.target != targetInfo) {
        // The old load is stopped before targetInfo changes, or it could go on with the new
        // target's data and report ready for it.
        Release();
        targetInfo = args.target;
        loading = run(*this, InitIsland());
    } else if (!loading.isRunning()) {
        OnEnterReady();
    }
}

void TargetSceneBase::OnEnter() {
    if (const auto topBar = UIManager::Instance().topUIController) topBar->Close();
    // Relies on InitIsland having got through, since the manager is made there.
    targetIslandManager->OnShow();
}

void TargetSceneBase::OnLeave() { Release(); }

void TargetSceneBase::Release() {
    // The flow works on the manager and the loader, so it stops before they are released. Either
    // can still be null if no load has begun.
    loading.stop();
    if (targetIslandManager) targetIslandManager->Release();
    if (loader) loader->Release();
}

// Builds manager and loader, then loads until it succeeds or the player gives up. Only a manager
// that accepts the island leads on to OnEnterReady.
Flow<> TargetSceneBase::InitIsland() {
    targetIslandManager = CreateManager();
    loader = TargetIslandLoader::Create();
    const auto load = [this] {
        return loader->LoadTargetIsland(*targetInfo->island, Type == SceneType::Attack);
    };
    // An empty error means success. After a refusal to retry, the scene fails without the notice
    // from Fail, as the player has just been asked about the error.
    for (std::string error; !(error = co_await load()).empty();)
        if (!co_await askRetry(error, WayOut::Leave)) co_return OnEnterFailed();
    if (!targetIslandManager->initWithTarget(targetInfo, *loader)) co_return Fail();
    // Comes before the ready report, so that VisitScene hides its popup before the scenes can
    // change places. A failed load never gets here and leaves the popup showing.
    OnIslandLoaded();
    OnEnterReady();
}

void TargetSceneBase::Fail() {
    NoticeController::Show("", DownloadHelper::failedText());
    OnEnterFailed();
}

template <SceneType type, class Manager>
class TargetScene : public TargetSceneBase {
public:
    TargetScene() : TargetSceneBase(type) {}

private:
    Manager& CreateManager() override { return Object::create(typeName<Manager>()).template add<Manager>(); }
};

using AttackScene = TargetScene<SceneType::Attack, AttackIslandManager>;
using RaidScene = TargetScene<SceneType::Raid, RaidIslandManager>;

// The popup that led here waits out of sight until the visit is over.
class VisitScene : public TargetScene<SceneType::Visit, VisitIslandManager> {
public:
    void OnPrepareEnter(const SceneArgs& args) override;
    void Release() override;

private:
    void OnIslandLoaded() override;

    bool _popupHidden = false;
    Ref<UIPopupBase> _fromPopup;
};

void VisitScene::OnPrepareEnter(const SceneArgs& args) {
    _fromPopup = args.fromPopup;
    // The popup is noted first, since this call may start the load at whose end OnIslandLoaded
    // looks for it.
    TargetScene::OnPrepareEnter(args);
}

void VisitScene::Release() {
    // The flag is cleared as it is read, so a second Release, such as one for a new target after
    // OnLeave, doesn't bring the popup up again.
    if (std::exchange(_popupHidden, false) && _fromPopup) {
        _fromPopup->object().setActive(true);
        _fromPopup->ShowMask();
    }
    TargetScene::Release();
}

void VisitScene::OnIslandLoaded() {
    if (!_fromPopup) return;
    _popupHidden = true;
    _fromPopup->object().setActive(false);
    _fromPopup->HideMask();
}

static const SceneFactory targetScenes[] = {
    {SceneType::Attack, [] { return std::make_shared<AttackScene>(); }},
    {SceneType::Raid, [] { return std::make_shared<RaidScene>(); }},
    {SceneType::Visit, [] { return std::make_shared<VisitScene>(); }},
};
