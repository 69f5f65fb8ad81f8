#pragma once

#include "server/routes/events/event.h"

// All that the server keeps of a player's events.
struct PlayerEvents {
    static constexpr auto name = "events";
    List<Shared<EventRun>> joined;
    List<Shared<EventRun>> tried;  // showings that a tester has set for themselves

    void keys(Keys& key) { key("joined", joined)("tried", tried); }
};

std::vector<Showing> showingsFor(const Player& player, const Realm& realm, int64_t from, int64_t to);

Shared<EventRun> newRun(const Player& player, const Realm& realm, const Showing& showing);  // not joined yet

// The entries of what is on now and the player's to join, or of what begins within a day.
Json listOpenEvents(Player& player, Realm& realm, Json& reply);
Json listFutureEvents(Player& player, Realm& realm, Json& reply);
