/*
 * Logs a player in, lets the game come to rest, and gives the tests a finger and eyes for what is
 * on screen. Taps and looks play 0.6 seconds afterwards, so that a popup has time to move before
 * the next step. A test that needs the moment in between has to send the bare command instead.
 */
#pragma once

#include "game/core/device_helper.h"
#include "game/data/local_storage.h"
#include "game/menu/menu_controller.h"
#include "tests/game/game_test.h"

// The game on island 2, at rest before the slot.
class MenuTest : public GameTest {
protected:
    using GameTest::GameTest;

    void SetUp() override {
        ASSERT_TRUE(logsIn());
        settle();
    }

    static UIManager& ui() { return UIManager::Instance(); }
    static Json popups() { return state()["popups"]; }

    // Until the server has answered all that was asked, and what follows from it has played.
    void settle(double seconds = 1) {
        for (int round = 0; round < 3; ++round) {
            frames(8);
            server.with([](Realm&) {});
        }
        play(seconds);
    }
    // A failed assertion leaves this function but not the test, which goes on and is marked as
    // failed.
    static void tap(const std::string& name) {
        ASSERT_TRUE(command("tap " + name)) << name;
        play(0.6);
    }
    // The field must be on screen, since what the search finds is used unchecked.
    static void write(std::string_view field, std::string text) {
        Object::findShown(field)->get<TextInput>()->setText(std::move(text));
    }
    static std::string textOf(std::string_view name) { return Object::findShown(name)->get<Text>()->text; }
    [[nodiscard]] static bool shows(std::string_view name) {
        const bool shown = sees(name);
        play(0.6);
        return shown;
    }
    [[nodiscard]] static bool losesSightOf(std::string_view name) {
        return until([&] { return play(0.2), !Object::findShown(name); });
    }
    // Compares whole log lines and wants exactly one, so a page that opened twice fails as well.
    bool opened(std::string_view url) const {
        return std::ranges::count(log, "[Phone] opens " + std::string(url)) == 1;
    }

    static void openSettings() {
        tap("menuBtnObj");
        tap("btnSettings");
        play(0.5);
    }
    [[nodiscard]] static bool comesBackAsGuest() { return tapsGuest() && reachesGame(); }

    void expectSameAsServer() {
        onServer([](Player& player, Realm&) {
            EXPECT_EQ(profile().coins, player.coins);
            EXPECT_EQ(profile().spins, player.spins);
            EXPECT_EQ(profile().shields, player.shields);
        });
    }
};
