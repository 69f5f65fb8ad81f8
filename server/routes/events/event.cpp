/*
 * Ties the calendar's rows, the rule classes and the player's stored runs together. Rule classes
 * register a maker for their type, and ServerEvent::of binds a new object to player, realm, row
 * and run. Listing turns showings into configuration entries, with a blank run where the player
 * hasn't joined. joinedEvents refreshes running events and ends those past their time, and
 * openEvents chooses from its result, so both may change the player's records.
 */
#include <algorithm>

#include "game/core/saturate.h"
#include "game/net/net_error_code.h"
#include "server/registry.h"
#include "server/routes/cards/albums.h"
#include "server/routes/events/player_events.h"

namespace {

// Made at the first call, because the rule classes register from constants in other files, whose
// order of construction isn't fixed.
auto& eventClasses() {
    static std::map<int32_t, Shared<ServerEvent> (*)()> all;
    return all;
}

// Of these types only one event counts at a time, and the client picks it by the same rule.
bool isExclusive(int32_t type) {
    // This relies on the order of the type numbers: one placed between the first two becomes
    // exclusive too.
    return (type >= ActivityType::CARDS_BOOM && type <= ActivityType::LUCKY_BUBBLE) ||
           type == ActivityType::ISLAND_MANIA || type == ActivityType::COIN_BOOM;
}

// An event from an item goes before one from the calendar, and of two from items the later start
// wins. Between two from the calendar neither hides the other, so openEvents keeps the first.
bool hides(const ServerEvent& one, const ServerEvent& other) {
    return one.run().byItem && (!other.run().byItem || one.record().startTime > other.record().startTime);
}

Json listEvents(Player& player, Realm& realm, const std::vector<Showing>& showings, Json& reply) {
    const auto& joined = player.state<PlayerEvents>().joined;
    Json entries = Json::object();
    for (const Showing& showing : showings) {
        const auto run =
            std::ranges::find(joined, showing.id, [](auto& run) { return run->record->activityId; });
        // An event that is already joined stays listed on an island that its row isn't for; only
        // new ones are held to the range.
        if (run == joined.end() && !showing.row->isFor(player.island->id)) continue;
        // The blank run isn't stored, so being listed doesn't join the player.
        const auto event = ServerEvent::of(player, realm, *showing.row,
                                           run == joined.end() ? newRun(player, realm, showing) : *run);
        entries[std::to_string(showing.id)] = event->entry();
        event->onListed(reply);
    }
    return entries;
}

}  // namespace

void EventRun::keys(Keys& key) {
    key("name", name)("byItem", byItem)("ended", ended)("unitPrice", unitPrice)("record", record)("state",
                                                                                                  state);
    // A record just loaded counts as known to the client, so only changes made after that are
    // sent.
    if (key.reading()) told = record->ToJson();
}

void addEventClass(int32_t activityType, Shared<ServerEvent> (*make)()) {
    registerOnce(eventClasses(), activityType, make, "the event of type");
}

Shared<ServerEvent> ServerEvent::of(Player& player, Realm& realm, const CalendarRow& row,
                                    Shared<EventRun> run) {
    // A type that no class has registered gets the plain base, whose hooks do nothing.
    const auto known = eventClasses().find(row.type);
    const auto event = known == eventClasses().end() ? std::make_shared<ServerEvent>() : known->second();
    // These are bare pointers, so the event must not outlive the player, realm and row that it was
    // made for.
    event->player_ = &player;
    event->realm_ = &realm;
    event->row_ = &row;
    event->run_ = std::move(run);
    return event;
}

// Stands for events without sections: the claim is refused, but the client still gets the current
// record.
Json ServerEvent::claimSection() {
    return refuseClaim(NetErrorCode::ActivityError::COLLECT_REWARD_INDEX_MAX, player(), this);
}

Items ServerEvent::prizes(const Json& items) const {
    Items prizes = as<Items>(items);
    // Entries that gave no item have to go first, as the loop reads through each pointer.
    std::erase(prizes, nullptr);
    for (const Shared<Item>& prize : prizes) {
        // The price is the one stored at the join: an amount of 2 at a price of 1000 gives 2000
        // coins, even after the player has moved to a dearer island.
        if (prize->itemType == ItemType::Coin)
            prize->itemCount = saturatedProduct(prize->itemCount, run_->unitPrice);
        nameKnownCard(*prize, id() / 1000, record().islandId, player(), realm());
    }
    return prizes;
}

Json ServerEvent::entry() {
    const auto condition = [](const char* type, Json param) {
        return Json{{"conditionType", type}, {"conditionParam", std::move(param)}};
    };
    Json conditions = Json::array({condition("appVersion", row_->appVersion)});
    // An event from an item isn't bound to the range of islands, so the client mustn't check it.
    if (!run_->byItem) conditions.push_back(condition("islandRange", writeValue(row_->islands)));

    Json entry{{"activityId", id()},          {"activityName", std::string(row_->name)},
               {"activityType", row_->type},  {"startTime", record().startTime},
               {"endTime", record().endTime}, {"activityItem", run_->byItem}};
    entry["openCondition"]["conditions"] = std::move(conditions);
    // The order matters: the row's configuration may replace the standard keys, and describe comes
    // last so that it can remove or replace what the row brought.
    if (row_->config.is_object()) entry.update(row_->config);
    describe(entry);
    return entry;
}

// Storing the same value that it returns keeps tellChangedEvents quiet until the record changes
// again.
Json ServerEvent::tell() { return run_->told = record().ToJson(); }

std::vector<Showing> showingsFor(const Player& player, const Realm& realm, int64_t from, int64_t to) {
    std::vector<Showing> showings = Calendar::between(realm, from, to);
    for (const auto& tried : player.state<PlayerEvents>().tried) {
        const ActivityData& times = *tried->record;
        const CalendarRow* row = Calendar::row(realm, tried->name);
        // The end is outside and the start inside, so with from and to both set to now this finds
        // what has begun and isn't over. A trial whose row is no longer in the calendar is passed
        // over.
        if (row && times.endTime > from && times.startTime <= to)
            showings.push_back({row, times.activityId, times.startTime, times.endTime});
    }
    return showings;
}

// Only fills in the run; whoever calls it decides whether the player keeps it. Price and island
// are fixed here for as long as the run lasts.
Shared<EventRun> newRun(const Player& player, const Realm& realm, const Showing& showing) {
    const auto run = std::make_shared<EventRun>();
    run->name = showing.row->name;
    run->unitPrice = realm.unitPrice(player);
    ActivityData& record = *run->record;
    record.activityId = showing.id;
    record.activityType = showing.row->type;
    record.isOpen = true;
    record.islandId = player.island->id;
    record.startTime = showing.startTime;
    record.endTime = showing.endTime;
    return run;
}

Json listOpenEvents(Player& player, Realm& realm, Json& reply) {
    return listEvents(player, realm, showingsFor(player, realm, realm.now(), realm.now()), reply);
}

Json listFutureEvents(Player& player, Realm& realm, Json& reply) {
    const int64_t now = realm.now();
    std::vector<Showing> showings = showingsFor(player, realm, now, now + Realm::dayMs);
    // The range also catches events that are already on, which belong to listOpenEvents.
    std::erase_if(showings, [&](const Showing& showing) { return showing.startTime <= now; });
    return listEvents(player, realm, showings, reply);
}

// An event ends when it is first looked at after its time.
std::vector<Shared<ServerEvent>> joinedEvents(Player& player, Realm& realm) {
    const List<Shared<EventRun>> runs = player.state<PlayerEvents>().joined;
    if (runs.empty()) return {};
    const int64_t now = realm.now();
    const std::vector<Showing> current = showingsFor(player, realm, now, now);

    std::vector<Shared<ServerEvent>> events;
    for (const Shared<EventRun>& run : runs) {
        const CalendarRow* row = Calendar::row(realm, run->name);
        // A run whose row is gone is left out here but stays with the player.
        if (!row) continue;
        const auto event = events.emplace_back(ServerEvent::of(player, realm, *row, run));
        // This also makes sure that onEnd comes once in a run, while the ended event is still
        // returned for claims.
        if (run->ended) continue;
        event->refresh();
        // A run from an item goes by its own end, which further items can move. One from the
        // calendar lasts as long as its showing is still found, so a change of the calendar can
        // end it early.
        if (run->byItem ? now < run->record->endTime
                        : std::ranges::count(current, event->id(), &Showing::id) > 0)
            continue;
        // Set before the hooks, which may ask whether the run is over.
        run->ended = true;
        event->close();
        event->onEnd();
    }
    return events;
}

std::vector<Shared<ServerEvent>> openEvents(Player& player, Realm& realm) {
    std::vector<Shared<ServerEvent>> open;
    for (const auto& event : joinedEvents(player, realm)) {
        if (!event->isOpen()) continue;
        const int32_t type = event->row().type;
        // A winning rival takes the place of the other in the list, so the order of types stays.
        // Types that aren't exclusive are all kept.
        const auto rival = std::ranges::find(open, type, [](auto& other) { return other->row().type; });
        if (rival == open.end() || !isExclusive(type)) open.push_back(event);
        else if (hides(*event, **rival)) *rival = event;
    }
    return open;
}

Json refuseClaim(int code, const Player& player, ServerEvent* event) {
    Json reply{{"errorCode", code}, {"coins", player.coins}, {"spins", player.spins}};
    // Telling also marks the record as known, so it isn't sent a second time as a change.
    if (event) reply["activityInfo"] = event->tell();
    return reply;
}
