/*
 * Finds out which scene and screens are open, remembers since when, and takes one picture of each
 * name that has lasted a second. Each look rebuilds the set of open names, drops the start times
 * of those that are gone and then checks the rest. Without a folder in the environment the names
 * are still gathered in seen_, but nothing is written and the album doesn't look by itself.
 */
#include "game/app/screen_album.h"

#include <cstdlib>

#include "engine/assets/scenes.h"
#include "engine/base/clock.h"
#include "engine/drawing/camera.h"
#include "engine/motion/flow.h"
#include "game/app/scenes/scene_manager.h"
#include "game/ui/ui_manager.h"

namespace {

const char* albumFolder() { return std::getenv("SCREENSHOTS"); }

std::set<std::string> screensOpenNow() {
    std::set<std::string> open;
    const SceneType mode =
        SceneManager::InstanceExists() ? SceneManager::Instance().CurrSceneType() : SceneType::None;
    if (mode == SceneType::Player)
        open.insert("PlayerScene_" + std::string(SceneManager::Instance().getShowSceneName()));
    else if (mode != SceneType::None) open.insert(std::string(sceneTypeName(mode)) + "Scene");
    else if (!Scenes::active().empty()) open.insert(Scenes::active());
    if (UIManager::InstanceExists())
        for (const UIBase* screen : UIManager::Instance().object().allInChildren<UIBase>(false))
            open.insert(ScreenAlbum::nameOf(*screen));
    return open;
}

}  // namespace

void ScreenAlbum::look() {
    const auto open = screensOpenNow();
    // A screen that closes loses its start time, so its second begins anew when it opens again.
    std::erase_if(openSince_, [&](auto& entry) { return !open.contains(entry.first); });
    for (const std::string& name : open) {
        const double since = openSince_.try_emplace(name, Clock::time()).first->second;
        // The order matters: a name enters seen_ only after its full second, and does so even when
        // there is no folder to write to.
        if (Clock::time() - since < 1 || !seen_.insert(name).second || !albumFolder()) continue;
        const Files::Path file = Files::Path(albumFolder()) / (name + ".png");
        if (!Files::exists(file)) Files::write(file, readScreen()->encodePng());
    }
}

// A flow, since a restart cancels all timers.
void ScreenAlbum::lookByItselfIfWanted() {
    if (!albumFolder()) return;
    // The album is passed as a parameter because the lambda object is gone after this statement,
    // while the flow lives on; a capture would dangle at the first resume.
    run(*this, [](ScreenAlbum& album) -> Flow<> {
        while (true) {
            co_await endOfFrame();
            album.look();
        }
    }(*this));
}

// The manager calls a screen's object after its class, with a number of three digits.
std::string ScreenAlbum::nameOf(const UIBase& screen) {
    const std::string& name = screen.object().name();
    // A name of digits alone works too: find_last_not_of gives npos, and the unsigned sum wraps
    // round to the full length. Only the last three digits are cut, so "Popup2001" becomes
    // "Popup2".
    const std::size_t digits = name.size() - 1 - name.find_last_not_of("0123456789");
    return digits >= 3 ? name.substr(0, name.size() - 3) : name;
}
