#pragma once

#include <fmt/format.h>

#include <algorithm>
#include <cctype>

#include "engine/drawing/camera.h"
#include "engine/drawing/screen.h"
#include "engine/widgets/widgets.h"
#include "game/app/inspection.h"
#include "game/app/scenes/scene_manager.h"
#include "game/data/on_the_way.h"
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

// What the game has more or less of than the server, as a sentence; empty when there is none. What is booked and still
// waits to be collected, or flies, counts as the server's.
inline std::string differences(GameServer& server) {
    const KProfileManager& own = KProfileManager::Instance();
    std::string found;
    auto compare = [&](std::string_view what, ItemType type, std::int64_t booked) {
        const std::int64_t shown = own.held(type), due = OnTheWay::leftOutOf(booked, type);
        if (shown != due) found += fmt::format(" {} {} (the server has {})", what, shown, due);
    };
    server.with([&](Realm& realm) {
        const auto known = realm.players().find(own.UserId());
        if (known == realm.players().end()) return;
        const Player& player = known->second;
        Player refilled = player;  // the server refills only when it is asked
        realm.refillSpins(refilled);
        const std::int64_t booked = player.spins, shown = own.Spins() + booked - OnTheWay::leftOutOf(booked, ItemType::Spins);
        compare("coins", ItemType::Coin, player.coins);
        compare("spins", ItemType::Spins, std::clamp<std::int64_t>(shown, booked, refilled.spins));
        compare("gems", ItemType::Gem, player.gems);
        compare("shields", ItemType::Shield, player.shields);
        compare("stars", ItemType::Star, player.stars);
        compare("pet experience", ItemType::PetExp, player.petExp);
        compare("pet food", ItemType::PetFoodComm, player.petFoodComm);
        compare("dog energy", ItemType::SaveTheDogEnergy, player.saveDogEnergy);
    });
    return found.empty() ? "" : "at rest the game has" + found;
}

}  // namespace Onlooker
