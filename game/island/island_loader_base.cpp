#include "game/island/island_loader_base.h"

#include "engine/world/timer.h"
#include "game/content/download/download_manager.h"
#include "game/content/res_manager.h"
#include "game/login/skerrin_progress_bar.h"
#include "game/ui/ui_manager.h"

// The popup of a download that takes long.
class TargetIslandLoadingController : public UIPopupBase {
public:
    void Open() {
        logicCanCloseFlag = false;
        setDestroyImmediately(true);
        UIPopupBase::Open();
        progressBar->Begin();
    }

    Field<SkerrinProgressBar> progressBar{this, "progressBar"};
};
REGISTER_COMPONENT(TargetIslandLoadingController);

namespace {

// For as long as it lives nothing can be touched: at first nothing shows, after a second the popup.
class Waiting : public Entity {
public:
    Waiting() {
        after(*this, 1, [this] {
            lock.release();
            popup = UIManager::Instance().Open<TargetIslandLoadingController>();
        });
    }
    ~Waiting() override {
        if (popup) popup->Close();
    }

    void setProgress(float progress) {
        if (popup) popup->progressBar->setProgress(progress);
    }

private:
    Hold lock = UIManager::Instance().LockTouches();
    Ref<TargetIslandLoadingController> popup;
};

}  // namespace

Later<bool> IslandLoaderBase::Start(Flow<bool> load) {
    Later<bool> loaded;
    run(*this, [](Flow<bool> load, Later<bool> loaded) -> Flow<> {
        loaded.set(co_await load);
    }(std::move(load), loaded));
    return loaded;
}

// A download that fails shows in the view that doesn't load.
Flow<> IslandLoaderBase::Download(Need need) {
    Waiting waiting;
    Later<bool> ended;
    DownloadManager::Instance().checkTargetIslandRes(
        _islandData.Id, _islandData.Name, need == Need::Whole, need == Need::Whole ? nullptr : &_islandData,
        [ended](DownloadResult, const std::string&) { ended.set(true); },
        [shown = Ref(waiting)](float progress) {
            if (shown) shown->setProgress(progress);
        },
        false, need == Need::ToAttack);
    co_await ended;
}

Flow<Ref<Object>> IslandLoaderBase::LoadView(std::string islandName, bool isSlot) {
    Later<Ref<Template>> loaded;
    ResManager& content = ResManager::Instance();
    content.LoadIslandPrefab(islandName, isSlot, [=, &content, self = Ref(this)](Ref<Template> view) {
        if (self) loaded.set(view);
        else if (view && isSlot) content.UnloadSlotBundle(islandName);  // nobody will show it
        else if (view) content.UnloadIslandBundle(islandName);
    });
    const Ref<Template> view = co_await loaded;
    if (!view) co_return nullptr;
    Object& instance = view->instantiate(&object(), Template::Place::Reset);
    instance.setActive(false);
    co_return instance;
}
