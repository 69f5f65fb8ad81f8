/*
 * Passes what happens in the game to the player's open events and gathers their effects in the
 * reply. The functions for spins, attacks, raids and builds let the hooks change the records first
 * and call tellChangedEvents last, because it compares each record with what the client was last
 * told. The queries for prices, reels and open types ask the same events.
 */
#include "server/routes/events/event_hooks.h"

#include <algorithm>

#include "game/data/records/collect_payout.h"
#include "server/routes/events/player_events.h"

void eventsAtSpin(Request& request, const SpinOutcome& spin, Json& reply) {
    for (const auto& event : openEvents(request.player, request.realm)) event->onSpin(spin, reply);
    tellChangedEvents(request, reply);
}

void eventsAtAttack(Request& request, const AttackOutcome& attack, Json& reply) {
    for (const auto& event : openEvents(request.player, request.realm)) event->onAttack(attack, reply);
    tellChangedEvents(request, reply);
}

// The outcome is a copy because onDig may change it. All digs run before the first onRaid, so each
// event sees the final amounts whatever its place in the list.
void eventsAtRaid(Request& request, RaidOutcome raid, Json& reply) {
    const auto events = openEvents(request.player, request.realm);
    for (const auto& event : events) event->onDig(raid, reply);
    for (const auto& event : events) event->onRaid(raid, reply);
    tellChangedEvents(request, reply);
}

void eventsAtBuild(Request& request, const BuildOutcome& build, Json& reply) {
    auto& [player, body, realm] = request;
    for (const auto& event : openEvents(player, realm)) {
        event->onBuild(build, reply);
        if (build.newIsland) event->onNewIsland(reply);
    }
    if (build.newIsland) {
        // Listed after the hooks and with the player on the new island, which decides what can be
        // newly offered.
        Json open = listOpenEvents(player, realm, reply), future = listFutureEvents(player, realm, reply);
        reply["activityConfig"] = std::move(open);
        reply["futureActivityConfig"] = std::move(future);
    }
    tellChangedEvents(request, reply);
}

std::int64_t priceWithEvents(Request& request, std::int32_t buildingType, std::int64_t price) {
    // Each event starts from the price that the one before it left: if one halves 100 and the next
    // takes off 10, the result is 40.
    for (const auto& event : openEvents(request.player, request.realm))
        price = event->priceOf(buildingType, price);
    return price;
}

bool hasEventReels(Request& request) {
    return std::ranges::any_of(openEvents(request.player, request.realm), [](const auto& event) {
        return as<int32_t>(event->config("collectSymbolId")) == CollectPayout::eventSymbol;
    });
}

bool isEventOpen(Player& player, Realm& realm, std::int32_t activityType) {
    return std::ranges::any_of(openEvents(player, realm),
                               [&](const auto& event) { return event->row().type == activityType; });
}

// The end of an event is left to its icon's query, whose answer announces it to the rest of the game.
void tellChangedEvents(Request& request, Json& reply) {
    // tell updates the copy that is compared here, so a second call in the same request adds
    // nothing unless a record has changed again.
    for (const auto& event : joinedEvents(request.player, request.realm))
        if (!event->run().ended && event->record().ToJson() != event->run().told)
            reply["activityData"].push_back(event->tell());
}
