#pragma once

#include <fmt/format.h>

#include <algorithm>
#include <cctype>

#include "engine/drawing/camera.h"
#include "engine/drawing/screen.h"
#include "engine/widgets/widgets.h"
#include "game/app/inspection.h"
#include "game/app/scenes/scene_manager.h"
#include "game/data/profile_manager.h"
#include "game/ui/ui_manager.h"
#include "server/link/game_server.h"

// What the players of the tests and of the soak can tell about the running game, without knowing a feature.
namespace Onlooker {

// At the slot or on the island, with nothing in the way.
inline bool isAtHome() {
    return SceneManager::InstanceExists() && SceneManager::Instance().CurrSceneType() == SceneType::Player &&
           UIManager::InstanceExists() && UIManager::Instance().canTouchPanel();
}

// One of the words is in its name or in that of its click.
inline bool soundsLike(const TouchSpot& spot, std::initializer_list<const char*> words) {
    std::string name = spot.object->name();
    if (auto* button = spot.object->get<Button>()) name += " " + button->click.get();
    for (char& letter : name) letter = char(std::tolower(letter));
    return std::ranges::any_of(words, [&](const char* word) { return name.find(word) != name.npos; });
}
inline bool soundsLikeAWayOut(const TouchSpot& spot) {
    return soundsLike(spot, {"close", "back", "exit", "quit", "leave", "home", "skip", "yes"});
}

// Where a node of a screen shows on a screenshot.
inline Vec2 placeOf(const Object& node) {
    const Vec2 at = Canvas::worldToScreen(node.worldPosition());
    return {at.x, Screen::size().y - at.y};
}

inline std::string tapCommand(Vec2 at) { return fmt::format("tap {:.0f} {:.0f}", at.x, at.y); }
inline std::string dragCommand(Vec2 from, Vec2 to, double seconds) {
    return fmt::format("drag {:.0f} {:.0f} {:.0f} {:.0f} {}", from.x, from.y, to.x, to.y, seconds);
}

// The currencies of which the game has more or less than the server, as a sentence; empty when there are none.
inline std::string differences(GameServer& server) {
    const KProfileManager& own = KProfileManager::Instance();
    std::string found;
    auto compare = [&](std::string_view what, std::int64_t shown, std::int64_t booked) {
        if (shown != booked) found += fmt::format(" {} {} (the server has {})", what, shown, booked);
    };
    server.with([&](Realm& realm) {
        const auto known = realm.players().find(own.UserId());
        if (known == realm.players().end()) return;
        const Player& player = known->second;
        Player refilled = player;  // the server refills only when it is asked
        realm.refillSpins(refilled);
        compare("coins", own.Coins(), player.coins);
        compare("spins", own.Spins(), std::clamp<std::int64_t>(own.Spins(), player.spins, refilled.spins));
        compare("gems", own.Gems(), player.gems);
        compare("shields", own.Shields(), player.shields);
        compare("stars", own.Stars(), player.stars);
    });
    return found.empty() ? "" : "at rest the game has" + found;
}

}  // namespace Onlooker
