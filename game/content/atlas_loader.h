#pragma once

#include <functional>
#include <map>
#include <string>
#include <string_view>

#include "engine/assets/assets.h"
#include "game/core/singleton.h"

// The sprite atlases that are held by name. It brings the seven that all screens share, whose sprites every
// template can name from then on.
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

    void created() override;

    Ref<Atlas> GetAtlas(std::string_view atlasName);  // none when it isn't registered; loads nothing
    void AddLoadedAtlas(std::string_view atlasName, const Ref<Atlas>& atlas);
    void RemoveLoadedAtlas(std::string_view atlasName);
    Ref<Atlas> RequestAtlas(std::string_view tag);  // the registered one, else that of the package's bundle

    // Loaded on first use and then kept
    Ref<Atlas> getActivityAtlas(std::string_view activityName);
    Ref<Atlas> getRandomBoxAtlas(int boxId);
    Ref<Atlas> getItemToActivityAtlas(std::string_view activityName);
    void removeActivityAtlas(std::string_view activityName);

private:
    Ref<Atlas> getOrLoad(const std::string& atlasName, const std::function<Ref<Atlas>()>& load);

    std::map<std::string, Ref<Atlas>, std::less<>> _loadedAtlases;
};
