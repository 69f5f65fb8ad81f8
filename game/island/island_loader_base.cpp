/*
 * Gets an island's content from the server and turns it into a hidden view. Download fetches the
 * files while touches are locked, and LoadView loads the prefab and places an inactive instance
 * under the loader's object. The icon atlas takes a path of its own: it is static, needs no
 * loader, and is shared through AtlasLoader.
 */
#include "game/island/island_loader_base.h"

#include <fmt/format.h>

#include "engine/base/log.h"
#include "engine/world/timer.h"
#include "game/content/atlas_loader.h"
#include "game/content/download/download_manager.h"
#include "game/content/res_manager.h"
#include "game/content/res_util.h"
#include "game/island/view/island_controller.h"
#include "game/login/skerrin_progress_bar.h"
#include "game/ui/ui_manager.h"

// The popup of a download that takes long.
class TargetIslandLoadingController : public UIPopupBase {
public:
    void Open();

    Field<SkerrinProgressBar> progressBar{this, "progressBar"};
};

void TargetIslandLoadingController::Open() {
    logicCanCloseFlag = false;
    setDestroyImmediately(true);
    UIPopupBase::Open();
    progressBar->Begin();
}
REGISTER_COMPONENT(TargetIslandLoadingController);

namespace {

// For as long as it lives nothing can be touched: at first nothing shows, after a second the popup.
class Waiting : public Entity {
public:
    Waiting() {
        // A download that ends within the second destroys this object before the popup opens,
        // which is why the other methods check popup first.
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

Ref<Atlas> IslandLoaderBase::IconAtlasOf(std::string_view islandName) {
    const std::string name = ResUtil::ContentPath("", islandName, "_icon_atlas");
    Ref<Atlas> atlas = AtlasLoader::Instance().GetAtlas(name);
    if (atlas) return atlas;
    atlas = ResManager::Instance().LoadIslandIconAtlas(islandName, name);
    ResManager::Instance().UnloadSlotBundle(islandName);  // it stays for as long as the slot does
    // Registered under the same name that GetAtlas is asked for above, so that later calls don't
    // load it again.
    AtlasLoader::Instance().AddLoadedAtlas(name, atlas);
    return atlas;
}

std::string IslandLoaderBase::IconName(std::string_view islandName, BuildingType type, int level) {
    return ResUtil::ContentPath("", islandName,
                                fmt::format("_icon_{}{}", BuildingNameDef::GetLowerName(type), level));
}

bool IslandLoaderBase::CheckNeedDownloadIsland(bool isSlot) const {
    return !ResManager::Instance().IsIslandPrefabExists(_islandData.Name, isSlot);
}

void IslandLoaderBase::InitIslandTextures() {
    const auto pictures = GetNecessaryProperties(_islandObj->getOrAdd<IslandController>());
    if (pictures.empty())
        logInfo("[IslandManagerBase] InitIslandTextures(): No need to load building textures.");
    for (BuildingLevelProperty* picture : pictures) picture->UseDownloadedTexture();
    // Set even when the list was empty: it tells that this step is done, not that a picture was
    // loaded.
    TextureInited = true;
}

Flow<DownloadEnd> IslandLoaderBase::Download(Need need) {
    Waiting waiting;
    // The callback holds a Ref because it may outlive this flow, and waiting with it. A late
    // report of progress then does nothing.
    const auto showProgress = [shown = Ref(waiting)](float progress) {
        if (shown) shown->setProgress(progress);
    };
    // Whole sets the second argument and ToAttack the last; ToLookAt sets neither.
    co_return co_await DownloadManager::Instance().checkTargetIslandRes(
        _islandData.Name, need == Need::Whole, &_islandData, showProgress, need == Need::ToAttack);
}

Flow<Ref<Object>> IslandLoaderBase::LoadView(std::string islandName, bool isSlot) {
    Later<Ref<Template>> loaded;
    ResManager& content = ResManager::Instance();
    // The loader may be destroyed while the prefab is loading. In that case self is empty, and the
    // bundle has to be unloaded here, by the call that fits its kind. Without a view there is
    // nothing to unload.
    content.LoadIslandPrefab(islandName, isSlot, [=, &content, self = Ref(this)](Ref<Template> view) {
        if (self) loaded.set(view);
        else if (view && isSlot) content.UnloadSlotBundle(islandName);  // nobody will show it
        else if (view) content.UnloadIslandBundle(islandName);
    });
    const Ref<Template> view = co_await loaded;
    if (!view) co_return nullptr;
    Object& instance = view->instantiate(&object(), Template::Place::Reset);
    // Stays hidden until IslandManagerBase::Init has moved it under its own object and activates
    // it.
    instance.setActive(false);
    co_return instance;
}
