#pragma once

#include <initializer_list>
#include <memory>
#include <vector>

#include "game/data/records/activity_data.h"
#include "game/data/records/activity_type.h"
#include "server/realm.h"
#include "server/route.h"
#include "server/routes/events/calendar.h"
#include "server/routes/events/event_hooks.h"

// What the server keeps of a player in one showing of an event.
struct EventRun {
    static constexpr Missing missing = Missing::Blank;

    Str name;  // of its row
    bool byItem = false;
    bool ended = false;                                              // its time is over
    int64_t unitPrice = 0;                                           // of the player's island at the join
    Shared<ActivityData> record = std::make_shared<ActivityData>();  // with the showing's id and times
    Json state = Json::object();                                     // what the client isn't told

    Json told;  // the record as the client has it; not stored

    void keys(Keys& key);
};

// The rules of a kind of event, applied to one player's run of it. An event is a class in a file of its own:
//
//   struct CoinBoom : ServerEvent {
//       void onSpin(const SpinOutcome& spin, Json& reply) override { ... }
//   };
//   const EventClass<CoinBoom> coinBoomRules{ActivityType::COIN_BOOM};
//
// It only changes its record: a reply carries the records that have changed. A type without a class just opens
// and closes. The object lasts for one request.
class ServerEvent {
public:
    virtual ~ServerEvent() = default;

    // Before the player has joined, these two see a blank record.
    virtual void describe(Json& /*entry*/) {}  // what this player's entry holds beyond the row's keys
    virtual void onListed(Json& /*reply*/) {}  // a login, a new island or the list of those to come names it

    virtual void onJoin() {}
    virtual void refresh() {}  // with each look at it while it runs: for what time alone changes

    // The end takes nothing that was earned in time. What the game still offers by itself keeps the event in the
    // login's reply; the rest becomes a waiting reward at the next start.
    virtual void onEnd() {}
    virtual bool owes() const { return false; }
    virtual Items takeUnclaimed() { return {}; }

    // While it is open. Of an exclusive type only the one that the client shows is asked.
    virtual int64_t priceOf(int32_t /*buildingType*/, int64_t price) const { return price; }
    virtual void onSpin(const SpinOutcome&, Json& /*reply*/) {}
    virtual void onAttack(const AttackOutcome&, Json& /*reply*/) {}
    virtual void onDig(RaidOutcome&, Json& /*reply*/) {
    }  // before any `onRaid`: it may change what the holes hold
    virtual void onRaid(const RaidOutcome&, Json& /*reply*/) {}
    virtual void onBuild(const BuildOutcome&, Json& /*reply*/) {}
    virtual void onNewIsland(Json& /*reply*/) {}

    virtual Json claimSection();  // the answer to "claimActivityReward", which events with sections share

    // A token that only this kind of event uses. It is false when there is no use for it any more.
    virtual bool takeToken(const Item& /*token*/) { return false; }

    int32_t id() const { return record().activityId; }
    bool isOpen() const { return !run().ended && record().isOpen; }
    void close() { record().isOpen = false; }  // for this player, before its time

    Player& player() const { return *player_; }
    Realm& realm() const { return *realm_; }
    const CalendarRow& row() const { return *row_; }
    const Json& config(std::string_view key) const { return member(row_->config, key); }
    EventRun& run() const { return *run_; }
    ActivityData& record() const { return *run_->record; }
    Json& state() const { return run_->state; }

    Items prizes(const Json& items) const;  // of its row, whose coins count in first buildings of the island
    Json entry();                           // its configuration, as the client reads it
    Json tell();                            // its record, which the client has from now on

    static Shared<ServerEvent> of(Player& player, Realm& realm, const CalendarRow& row, Shared<EventRun> run);

private:
    Player* player_ = nullptr;
    Realm* realm_ = nullptr;
    const CalendarRow* row_ = nullptr;
    Shared<EventRun> run_;
};

void addEventClass(int32_t activityType, Shared<ServerEvent> (*make)());

template <class T>
struct EventClass {
    EventClass(std::initializer_list<int32_t> activityTypes) {
        for (int32_t type : activityTypes)
            addEventClass(type, []() -> Shared<ServerEvent> { return std::make_shared<T>(); });
    }
};

// For the routes of an event. Those that have ended are among the joined ones until the next start of the game.
std::vector<Shared<ServerEvent>> joinedEvents(Player& player, Realm& realm);
std::vector<Shared<ServerEvent>> openEvents(Player& player, Realm& realm);

template <class T = ServerEvent>
Shared<T> joinedEvent(Request& request) {  // the one of its "activityId"
    for (const auto& event : joinedEvents(request.player, request.realm))
        if (event->id() == request.number("activityId")) return std::dynamic_pointer_cast<T>(event);
    return nullptr;
}

template <class T>
Shared<T> openEvent(Player& player, Realm& realm) {  // the first of that class
    for (const auto& event : openEvents(player, realm))
        if (auto found = std::dynamic_pointer_cast<T>(event)) return found;
    return nullptr;
}

// The token of an event becomes what it is worth without it; anything else stays.
Item withoutItsEvent(const Item& item);

// A refused claim tells what the server holds, so that the client can set itself right.
Json refuseClaim(int code, const Player& player, ServerEvent* event);
