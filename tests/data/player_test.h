/*
 * Gives tests a logged-in player and a record of the events that follow. The constructor wipes the
 * storage, attaches the listeners and then logs in, so each test starts from the same values.
 * Events collect in order until `heard` takes them, while `lastChange` keeps the latest item
 * change.
 */
#pragma once

#include <gmock/gmock.h>

#include <string>
#include <vector>

#include "game/core/event_manager.h"
#include "game/core/release_order.h"
#include "game/data/local_storage.h"
#include "game/data/profile_manager.h"
#include "tests/app_test.h"

// A test with a player who has logged in, and an ear for what happens to them.
class PlayerTest : public AppTest {
protected:
    using Heard = std::vector<std::string>;

    PlayerTest() {
        // Must come before the login, or values stored by an earlier test for the same id "abc"
        // would be found again.
        LocalStorage::DeleteAll();
        auto& events = EventManager::Instance();
        events.AddListener(EventManager::Keys::ItemChanged, {&ear, &Ear::onItemChanged});
        events.AddListener(EventManager::Keys::BetChanged, {&ear, &Ear::onBetChanged});
        events.AddListener(EventManager::Keys::SuperBet, {&ear, &Ear::onSuperBet});
        events.AddListener(EventManager::Keys::ShowEntranceRedDot, {&ear, &Ear::onRedDot});
        login(R"({"_id": "abc", "coins": 100, "spins": 50, "shields": 1, "island": {"id": 3}})");
    }
    // Members are destroyed after this body, so `ear`, whose address the listeners hold, still
    // exists during the release.
    ~PlayerTest() override { ReleasedAtRestart::releaseAll(); }

    KProfileManager& player() { return KProfileManager::Instance(); }
    void login(const char* profile) { player().SetProfile(KProfile::Parse(parseJson(profile))); }
    Heard heard() { return std::exchange(ear.heard, {}); }
    const ItemChangeEventParam& lastChange() const { return ear.last; }

private:
    struct Ear : Entity {
        Heard heard;
        ItemChangeEventParam last;

        void onItemChanged(const ItemChangeEventParam& change) {
            heard.emplace_back(itemKind(change.ItemType).name);
            last = change;
        }
        void onBetChanged() { heard.emplace_back("BetChanged"); }
        void onSuperBet() { heard.emplace_back("SuperBet"); }
        void onRedDot(const ActivityIdParam& event) {
            heard.push_back("RedDot " + std::to_string(event.activityType));
        }
    } ear;
};
