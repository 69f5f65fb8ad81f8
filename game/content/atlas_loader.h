#pragma once

#include <map>
#include <string>
#include <string_view>

#include "engine/assets.h"
#include "game/core/singleton.h"

// The sprite atlases that are held by name.
class AtlasLoader : public SingletonPersistent<AtlasLoader> {
public:
    struct AtlasName {
        static constexpr std::string_view Avatar = "avatar_atlas";
        static constexpr std::string_view Common = "common_atlas";
        static constexpr std::string_view WildCard = "wildcard_atlas";
        static constexpr std::string_view Card = "card_atlas";
        static constexpr std::string_view Equip = "equip_atlas";
        static constexpr std::string_view Pet = "pet_atlas";
        static constexpr std::string_view StoreUI = "store_ui_atlas";
    };

    Ref<Atlas> GetAtlas(std::string_view atlasName);  // none when it isn't registered; loads nothing
    void AddLoadedAtlas(std::string_view atlasName, const Ref<Atlas>& atlas);
    void RemoveLoadedAtlas(std::string_view atlasName);

    // Loaded on first use and then kept
    Ref<Atlas> getActivityAtlas(std::string_view activityName);
    Ref<Atlas> getRandomBoxAtlas(int boxId);
    Ref<Atlas> getItemToActivityAtlas(std::string_view activityName);
    void removeActivityAtlas(std::string_view activityName);

private:
    std::map<std::string, Ref<Atlas>, std::less<>> _loadedAtlases;
};
