#include "game/content/atlas_loader.h"

Ref<Atlas> AtlasLoader::GetAtlas(std::string_view atlasName) {
    const auto found = _loadedAtlases.find(atlasName);
    return found == _loadedAtlases.end() ? nullptr : found->second;
}

void AtlasLoader::AddLoadedAtlas(std::string_view atlasName, const Ref<Atlas>& atlas) {
    _loadedAtlases.insert_or_assign(std::string(atlasName), atlas);
}

void AtlasLoader::RemoveLoadedAtlas(std::string_view) {}
Ref<Atlas> AtlasLoader::getActivityAtlas(std::string_view) { return {}; }
Ref<Atlas> AtlasLoader::getRandomBoxAtlas(int) { return {}; }
Ref<Atlas> AtlasLoader::getItemToActivityAtlas(std::string_view) { return {}; }
void AtlasLoader::removeActivityAtlas(std::string_view) {}
