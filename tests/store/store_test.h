/*
 * Gives store tests a running game in which purchases and ads have preset answers, plus helpers
 * that open the store, tap in it and reload the game. The constructor writes the realm setting and
 * the options before a test's body runs, so a test that wants other answers sets them in its body.
 * Gems and the paid total exist on client and server, and helpers write or compare both sides. The
 * log of events and the list of pending purchases are read back from files in the data folder.
 */
#pragma once

#include <sstream>

#include "game/core/device_helper.h"
#include "game/store/ad_manager.h"
#include "game/store/first_charge/first_charge_controller.h"
#include "game/store/packs/pack_popups.h"
#include "game/store/store_controller.h"
#include "game/store/store_manager.h"
#include "tests/events/event_test.h"

// A player whose phone pays and whose videos run to their end, unless a test says otherwise.
class StoreTest : public EventTest {
protected:
    StoreTest() {
        server.with([](Realm& realm) { realm.settings["offers"] = "all"; });
        Options::set("billing.answer", "pay");
        Options::set("ads.answer", "watch");
    }

    static StoreManager& store() { return StoreManager::Instance(); }
    static AdManager& ads() { return AdManager::Instance(); }
    static Shared<Product> product(const std::string& key) {
        return store().getProductById("net.kestrane.morwick." + key);
    }

    [[nodiscard]] bool startsOn(int island, const std::string& events = "none") {
        server.with([&](Realm& realm) { realm.startIsland = island; });
        return startsWith(events);
    }
    // Does not wait for the restart itself: comesBack goes through the guest login again and
    // returns false if that or the way into the game fails.
    [[nodiscard]] static bool restarts() {
        DeviceHelper::Instance().RestartApplication();
        return comesBack();
    }
    [[nodiscard]] static bool comesBack() {
        if (!tapsGuest() || !reachesGame()) return false;
        pass(3);
        ui().CloseUI<FirstChargeController>();
        pass(1);
        ui().CloseUI<AchievementPackController>();
        pass(1);
        return true;
    }
    // Taps what shows within a moment, and lets that take its course.
    static bool taps(const std::string& name, double seconds = 1) {
        pass(0.6);
        const bool tapped = tap(name);
        // Time passes even when the tap missed, so a false result still costs the full wait.
        pass(seconds);
        return tapped;
    }
    static void opensStore(StoreController::OpenType type = StoreController::OpenType::Top,
                           std::string guide = "") {
        StoreController::createAndPopup(type, {}, {}, guide);
        pass(1);
    }
    void giveGems(int gems) {
        profile().gems = gems;
        // The server's player gets the same amount, or expectAllOfServer would find the two sides
        // apart.
        onServer([&](Player& player, Realm&) { player.gems = gems; });
    }
    void expectAllOfServer() {
        expectTotalsOfServer();
        onServer([gems = profile().gems, paid = profile().iapTotal](Player& player, Realm&) {
            EXPECT_EQ(gems, player.gems);
            EXPECT_EQ(paid, player.iapTotal);
        });
    }

    static std::vector<Json> logged(std::string_view event) {
        std::istringstream lines(Files::read(App::options().data + "/services/analytics.jsonl").value_or(""));
        std::vector<Json> all;
        // A missing file reads as empty text and gives an empty list; otherwise the matches keep
        // the order of the log.
        for (std::string line; std::getline(lines, line);)
            if (const Json call = parseJson(line); member(call, "name") == event)
                all.push_back(call["parameters"]);
        return all;
    }
    static Files::Path pendingFile() { return App::options().data + "/services/billing_pending.json"; }
    // Without the file the text is an empty array, which counts as zero.
    static std::size_t unconfirmed() { return parseJson(Files::read(pendingFile()).value_or("[]")).size(); }
};
