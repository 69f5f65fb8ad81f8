/*
 * Keeps the table from scene type to creating function, filled by SceneFactory objects during
 * program start and read by Create, and gives scene types their names.
 */
#include "game/app/scenes/scene_base.h"

#include <map>

static auto& factories() {
    // Built at first use, because factories in other source files may register before this file's
    // own statics are ready.
    static std::map<SceneType, std::function<std::shared_ptr<SceneBase>()>> all;
    return all;
}

SceneFactory::SceneFactory(SceneType type, std::function<std::shared_ptr<SceneBase>()> create) {
    factories()[type] = std::move(create);
}

std::shared_ptr<SceneBase> SceneFactory::Create(SceneType type) {
    const auto found = factories().find(type);
    return found == factories().end() ? nullptr : found->second();
}

std::string_view sceneTypeName(SceneType type) {
    static constexpr std::string_view byBit[] = {"Loading", "Player",     "Attack",  "Raid",
                                                 "Visit",   "DailyWheel", "Pet",     "Voyage",
                                                 "Zezizo",  "SaveTheDog", "WestRush"};
    // Each type is a single bit: Raid is 8, which is 1 << 3, and so finds entry 3.
    for (std::size_t bit = 0; bit < std::size(byBit); ++bit)
        if (static_cast<int>(type) == 1 << bit) return byBit[bit];
    return "None";
}
