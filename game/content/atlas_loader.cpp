/*
 * Holds sprite atlases by name, so that a repeated request finds the one in the map instead of
 * loading it again. The shared ones are loaded when the component is created. Those of activities,
 * items and boxes go through getOrLoad, each kind under its own form of key. RequestAtlas looks in
 * the same map but doesn't keep what it loads.
 */
#include "game/content/atlas_loader.h"

#include <fmt/format.h>

#include "engine/assets/atlases.h"
#include "engine/base/log.h"
#include "game/content/res_manager.h"
#include "game/core/release_order.h"

REGISTER_COMPONENT(AtlasLoader);

namespace {

const ReleasedAtRestart atlasesAtRestart{ReleaseStep::Atlases, AtlasLoader::DestroySelf};

// Loading and removing must build the same key, so both use this: "shop" gives "shop_activity".
std::string nameOfActivityAtlas(std::string_view activityName) {
    return fmt::format("{}_activity", activityName);
}

}  // namespace

void AtlasLoader::created() {
    SingletonPersistent::created();
    // Has to follow the base call; without it a duplicate would load the shared atlases again.
    if (!isAlive()) return;  // a second one
    const std::vector names{AtlasName::Avatar, AtlasName::Common, AtlasName::WildCard, AtlasName::Card,
                            AtlasName::Equip,  AtlasName::Pet,    AtlasName::StoreUI};
    // Entries are paired by index, so the result must have the order and length of names.
    const std::vector<Ref<Atlas>> atlases = ResManager::Instance().LoadAtlases(names);
    for (std::size_t i = 0; i < names.size(); ++i) {
        AddLoadedAtlas(names[i], atlases[i]);
        AtlasRegistry::add(atlases[i]);
    }
}

Ref<Atlas> AtlasLoader::GetAtlas(std::string_view atlasName) {
    const auto found = _loadedAtlases.find(atlasName);
    return found == _loadedAtlases.end() ? nullptr : found->second;
}

void AtlasLoader::AddLoadedAtlas(std::string_view atlasName, const Ref<Atlas>& atlas) {
    // An atlas already held under this name is replaced.
    _loadedAtlases.insert_or_assign(std::string(atlasName), atlas);
}

void AtlasLoader::RemoveLoadedAtlas(std::string_view atlasName) {
    if (!_loadedAtlases.erase(std::string(atlasName)))
        logWarning("[AppLoader]: RemoveLoadedAtlas(): Atlas {} not found!", atlasName);
}

Ref<Atlas> AtlasLoader::RequestAtlas(std::string_view tag) {
    const Ref<Atlas> registered = GetAtlas(tag);
    return registered ? registered : ResManager::Instance().LoadAtlas(tag, tag);
}

Ref<Atlas> AtlasLoader::getOrLoad(const std::string& atlasName, const std::function<Ref<Atlas>()>& load) {
    Ref<Atlas> atlas = GetAtlas(atlasName);
    // A failed load isn't stored, so the next request tries again.
    if (!atlas && (atlas = load())) AddLoadedAtlas(atlasName, atlas);
    return atlas;
}

Ref<Atlas> AtlasLoader::getActivityAtlas(std::string_view activityName) {
    return getOrLoad(nameOfActivityAtlas(activityName), [&] {
        return ResManager::Instance().LoadActivitySpriteAtlas(activityName, "activityAtlas");
    });
}

Ref<Atlas> AtlasLoader::getRandomBoxAtlas(int boxId) {
    return getOrLoad(fmt::format("box_{}", boxId),
                     [&] { return ResManager::Instance().LoadRandomBoxSpriteAtlas(boxId); });
}

Ref<Atlas> AtlasLoader::getItemToActivityAtlas(std::string_view activityName) {
    return getOrLoad(fmt::format("{}_item", activityName),
                     [&] { return ResManager::Instance().LoadItemToActivitySpriteAtlas(activityName); });
}

void AtlasLoader::removeActivityAtlas(std::string_view activityName) {
    // Drops only the activity's main atlas; the one for its items, under the "_item" key, stays.
    RemoveLoadedAtlas(nameOfActivityAtlas(activityName));
}
