#pragma once

#include "engine/base/clock.h"
#include "game/hud/effects/effect_manager.h"
#include "tests/game/game_test.h"

// A player before their slot, who is given things.
class EffectsTest : public PlayingTest {
protected:
    static constexpr double frame = 1.0 / 60, fewFrames = 3.5 * frame;

    static EffectManager& effects() { return EffectManager::Instance(); }
    static KProfileManager& player() { return KProfileManager::Instance(); }

    static Shared<Item> item(ItemType type, int64_t count, int id = 0, Items contents = {}) {
        auto made = std::make_shared<Item>(type, count, id);
        made->items = std::move(contents);
        return made;
    }

    // How long it takes from now; a minute for one that never ends.
    static double secondsTo(const Finish& finish) {
        const double start = Clock::time();
        while (!finish.await_ready() && Clock::time() < start + 60) App::step(frame);
        return Clock::time() - start;
    }

    static std::vector<Object*> inTheAir() {
        std::vector<Object*> views = effects().object().children();
        std::erase_if(views, [](Object* view) { return !view->isAlive(); });
        return views;
    }

    // A popup with counters of its own.
    static UIBase& targetScreen(bool showCoin) {
        UIBase& screen = Object::create("screen", &UIManager::Instance().Layer(UILayer::Popup)).add<UIBase>();
        screen.createCustomCoinSpinGemNode(showCoin);
        screen.createPetItemNode();
        screen.setCustomEffectNode();
        return screen;
    }
};
