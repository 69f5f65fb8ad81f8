#pragma once

#include <string>
#include <vector>

#include "engine/assets/assets.h"
#include "engine/motion/flow.h"
#include "engine/world/object.h"
#include "game/content/download/downloader_task.h"
#include "game/data/records/island_data.h"

class BuildingLevelProperty;
class IslandController;

// Brings one island from the content server to a hidden view, which it holds until a manager takes it. A
// loader stands on an object of its own; once released it answers no more.
class IslandLoaderBase : public Component {
public:
    const IslandData& Data() const { return _islandData; }
    Ref<Object> ObtainIslandObj() { return std::exchange(_islandObj, nullptr); }
    void Release() { object().destroy(); }  // with what it still holds

    bool TextureInited = false;  // its buildings know their pictures

    // The small pictures of an island's buildings, which lie with its slot.
    static Ref<Atlas> IconAtlasOf(std::string_view islandName);
    static std::string IconName(std::string_view islandName, BuildingType type, int level);

protected:
    virtual std::vector<BuildingLevelProperty*> GetNecessaryProperties(
        const IslandController& ctrl) const = 0;
    bool CheckNeedDownloadIsland(bool isSlot) const;
    void InitIslandTextures();

    template <class T>
    Later<T> Start(Flow<T> load) {  // as a flow of this loader
        const Later<T> loaded;
        run(*this, [](Flow<T> load, Later<T> loaded) -> Flow<> {
            loaded.set(co_await load);
        }(std::move(load), loaded));
        return loaded;
    }

    enum class Need { Whole, ToLookAt, ToAttack };
    Flow<DownloadEnd> Download(Need need);  // locks touches, and shows a progress bar when it takes long
    Flow<Ref<Object>> LoadView(std::string islandName, bool isSlot);  // none when it can't be had

    IslandData _islandData;
    Ref<Object> _islandObj;
};
