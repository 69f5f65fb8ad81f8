/*
 * Gives the reward tests their items, their access to popups and their means of reading back what
 * is shown. Tests hand counted() to a popup as its callback and read from calls how often it ran;
 * those that open several popups set it back to 0 in between.
 */
#pragma once

#include "game/rewards/cells/reward_item_controller.h"
#include "tests/game/game_test.h"

// The running game on an island that has cards, with a node to put cells on.
class RewardsTest : public PlayingTest {
protected:
    RewardsTest() : PlayingTest(5) {}

    static Shared<Item> item(ItemType type, int64_t count = 1, int id = 0, Items contents = {}) {
        auto made = std::make_shared<Item>(type, count, id);
        made->items = std::move(contents);
        return made;
    }
    static Shared<Item> coins(int64_t count = 250'000) { return item(ItemType::Coin, count); }
    static Items cards(int count) {
        Items made;
        // Nine cards to a set: 0 to 8 give 101 to 109, and 9 goes on with 201.
        for (int i = 0; i < count; ++i) made.push_back(item(ItemType::Card, 1, 101 + i % 9 + i / 9 * 100));
        return made;
    }
    static Items mixed(int count) {
        const Items kinds = {coins(),
                             item(ItemType::Spins, 1200),
                             item(ItemType::Gem, 40),
                             item(ItemType::PetExp, 500),
                             item(ItemType::PetFoodComm, 3),
                             item(ItemType::WildCard),
                             item(ItemType::Box, 1, 2)};
        Items made;
        // After seven the same objects come again, so a change to one item would show in its
        // repeats.
        for (int i = 0; i < count; ++i) made.push_back(kinds[i % kinds.size()]);
        return made;
    }

    static UIManager& ui() { return UIManager::Instance(); }
    static Object& shelf() { return ui().Layer(UILayer::Popup); }
    template <class T>
    static Object& node(std::string_view name) {
        // The popup must be open and have such a node, as neither is checked.
        return *ui().FindUI<T>()->object().findBelow(name);
    }
    static std::string textOf(const Object& root, std::string_view name) {
        return root.findBelow(name)->get<Text>()->text;
    }
    template <class T>
    static std::vector<Vec2> placesOf(const Object& root) {
        std::vector<Vec2> places;
        for (T* view : root.allInChildren<T>()) {
            const Vec3 at = view->object().position();
            // Rounded to whole pixels, so that places can be compared exactly.
            places.emplace_back(std::round(at.x), std::round(at.y));
        }
        return places;
    }
    using Places = std::vector<Vec2>;

    static void tapAt(Vec3 world = {0, -4, 0});
    std::function<void()> counted() {
        // Refers to the test itself and must not be called after its end.
        return [this] { ++calls; };
    }
    int calls = 0;

    // Kept to be looked at when SCREENSHOTS names a folder.
    static void picture(const std::string& name);
};
