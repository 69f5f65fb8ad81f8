#pragma once

#include <deque>
#include <map>
#include <memory>
#include <string>

#include "game/data/records/profile.h"

// What the server keeps of a player: all that it tells them at login, and what is only its own.
struct Player : KProfile {
    bool robot = false;
    int32_t buildingCount = 0;  // builds and repairs made
    List<Str> finishedGuides;
    int32_t attackBet = 0;  // of an attack won on the slot and not fired yet
    int32_t raidBet = 0;
    Str raidTarget;  // whom the next raid will hit, and what is to be had there
    int64_t raidCoins = 0;
    int64_t lastGuid = 0;
    Json more = Json::object();  // a member for each further subject

    void keys(Keys& key);

    int64_t newGuid() { return ++lastGuid; }  // for an item or a reward of theirs; never the same twice

    // What a subject keeps of the player, as a record of its own. It is stored in `more` under its name:
    //
    //   struct Gifts {
    //       static constexpr auto name = "gifts";
    //       List<Shared<Gift>> waiting;
    //       void keys(Keys& key) { key("waiting", waiting); }
    //   };
    //   player.state<Gifts>().waiting.push_back(gift);
    template <class State>
    const State& state() const {
        Opened& opened = opened_[State::name];
        if (!opened.state) {
            auto state = std::make_shared<State>();
            const Json& stored = member(more, State::name);
            if (Keys keys(stored); stored.is_object()) state->keys(keys);
            opened = {state,
                      [](const void* state) { return writeRecord(*static_cast<const State*>(state)); }};
        }
        return *static_cast<const State*>(opened.state.get());
    }
    template <class State>
    State& state() {
        return const_cast<State&>(std::as_const(*this).state<State>());
    }

    // The rest is not stored.

    struct {
        int64_t previousTime = 0;  // of the login before it; 0 for none
        bool openedAccount = false;
        bool joinedFacebook = false;
    } thisLogin;

    // By route, the answers that may have been lost since the game's start: see `Same`.
    struct Answered {
        Json request, reply;
        int64_t activityId = 0;  // of the event's run to which it belongs, and with which it goes
    };
    std::map<std::string, std::deque<Answered>, std::less<>> answered;

private:
    struct Opened {
        std::shared_ptr<void> state;
        Json (*write)(const void*);
    };
    mutable std::map<std::string, Opened> opened_;
};

// How often something was done on one UTC day: `if (state.sent.on(realm.today())++ >= 5) ...`
struct DailyCount {
    int64_t day = 0;
    int32_t count = 0;

    int32_t& on(int64_t today) {
        if (std::exchange(day, today) != today) count = 0;
        return count;
    }
};
void readValue(DailyCount& value, Source source);
Json writeValue(const DailyCount& value);
