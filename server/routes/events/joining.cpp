/*
 * Takes players into events, by the calendar or by an item, and settles runs that are over. Both
 * ways lead through beginRun, which files what an earlier run of the same id left unclaimed,
 * forgets that run and stores a new one. The login lists what is open and, on a new start, pays
 * out and removes what has finished. Trials by testers go into a list of the player's own, which
 * is read along with the calendar, so they are joined like other showings.
 */
#include <algorithm>

#include "game/core/saturate.h"
#include "game/net/net_error_code.h"
#include "server/routes/events/player_events.h"
#include "server/routes/rewards/waiting_rewards.h"

namespace {

// Finds ended runs as well, which beginRun needs in order to settle them.
Shared<ServerEvent> findJoined(Request& request, int32_t id) {
    for (const auto& event : joinedEvents(request.player, request.realm))
        if (event->id() == id) return event;
    return nullptr;
}

// Boxes and chests can be counted together here even where their kind isn't marked as mergeable.
bool addsUp(const Item& item) {
    const ItemKind kind = itemKind(item.itemType);
    return kind.mergeable || kind.effect == RewardEffect::Box || kind.effect == RewardEffect::CardChest ||
           kind.effect == RewardEffect::EquipChest;
}

// As rewards that a popup has room for.
void fileUnclaimed(ServerEvent& event) {
    constexpr std::ptrdiff_t mostInPopup = 5;
    std::vector<Shared<Item>> unclaimed;
    for (const Shared<Item>& earned : event.takeUnclaimed()) {
        // Tokens are turned into spins before the comparison, so that different tokens can end up
        // in one entry: 2 treasure tokens and 1 jigsaw token make 10 and 2 spins, or 12 if spins
        // add up.
        const Item item = withoutItsEvent(*earned);
        const auto same = std::ranges::find_if(unclaimed, [&](const Shared<Item>& other) {
            // The id has to match too, as two items of one type may be different things.
            return addsUp(item) && other->itemType == item.itemType && other->itemId == item.itemId;
        });
        if (same == unclaimed.end()) unclaimed.push_back(std::make_shared<Item>(item));
        else (*same)->itemCount = saturatedSum((*same)->itemCount, item.itemCount);
    }
    for (auto next = unclaimed.begin(); next != unclaimed.end();) {
        // Yields the start of this group while next moves on to the following one; the minimum
        // keeps it from passing the end. Twelve items make rewards of 5, 5 and 2.
        const auto first = std::exchange(next, next + std::min(mostInPopup, unclaimed.end() - next));
        fileReward(event.player(), event.realm(), Reward::RewardReason::System, std::vector(first, next),
                   {{"activityId", event.id()}});
    }
}

// The next run may have the same id: no answer of this one may stand in for a refusal then.
void forgetRun(Player& player, int32_t id) {
    std::erase_if(player.state<PlayerEvents>().joined,
                  [&](const auto& run) { return run->record->activityId == id; });
    // Answers are kept by route, so each route's list has to be searched.
    for (auto& [route, answers] : player.answered)
        std::erase_if(answers, [&](const auto& answer) { return answer.activityId == id; });
}

// The earlier run must be settled before forgetRun removes it, or its unclaimed rewards would be
// lost.
Shared<ServerEvent> beginRun(Request& request, const Showing& showing, const Item* item = nullptr) {
    if (const auto earlier = findJoined(request, showing.id)) fileUnclaimed(*earlier);
    forgetRun(request.player, showing.id);
    const auto run = request.player.state<PlayerEvents>().joined.emplace_back(
        newRun(request.player, request.realm, showing));
    // These are set before onJoin, whose rules may already read the run and its record.
    run->byItem = item != nullptr;
    run->record->guid = item ? item->guid : showing.id;
    const auto event = ServerEvent::of(request.player, request.realm, *showing.row, run);
    event->onJoin();
    return event;
}

Shared<ServerEvent> joinShowing(Request& request, int32_t id) {
    auto& [player, body, realm] = request;
    // Joining twice gives the same run back, so a repeated request can't reset progress. That
    // holds for an ended run too while it is still kept.
    if (const auto joined = findJoined(request, id)) return joined;
    // Looks only at what is on now and meant for the player's island, whatever id the client
    // sends.
    for (const Showing& showing : showingsFor(player, realm, realm.now(), realm.now()))
        if (showing.id == id && showing.row->isFor(player.island->id)) return beginRun(request, showing);
    return nullptr;
}

// Items that grant an event

Showing showingOfItem(const CalendarRow& row, int64_t startTime) {
    // The item's id serves as the event's id, so each row with an item has one run at a time, and
    // a later item finds it by that id.
    return {&row, row.itemId, startTime, startTime + row.itemMinutes * Realm::minuteMs};
}

// Uses up the items that the request names, or without any the oldest. One for an event that is on makes it longer.
Shared<ServerEvent> joinByItem(Request& request, const CalendarRow& row) {
    const auto named =
        as<List<int64_t>>(member(member(request.body, "activityItemGuidMap"), std::to_string(row.itemId)));
    Shared<ServerEvent> event = findJoined(request, row.itemId);
    for (const Shared<Item>& item : Items(request.player.activityItems)) {
        const bool isOn = event && event->isOpen();
        if (item->itemId != row.itemId) continue;
        // Without names the first fitting item starts the event, which is then on, so the rest are
        // kept; if it was on already, none is used. With names, each named item is used: two of 30
        // minutes start a run and then lengthen it to 60.
        if (named.empty() ? isOn : std::ranges::count(named, item->guid) == 0) continue;
        std::erase(request.player.activityItems, item);
        // Added to the present end, so no remaining time is lost.
        if (isOn) event->record().endTime += row.itemMinutes * Realm::minuteMs;
        else event = beginRun(request, showingOfItem(row, request.realm.now()), item.get());
    }
    return event;
}

Json listItemEvents(Player& player, Realm& realm) {
    Json entries = Json::object();
    for (const auto& row : Calendar::rows(realm)) {
        if (row->itemId == 0) continue;
        // No run exists yet, so the times only show the length: from 0 to the duration. Marking it
        // as from an item keeps the island range out of the entry.
        const auto run = newRun(player, realm, showingOfItem(*row, 0));
        run->byItem = true;
        entries[std::to_string(row->itemId)] = ServerEvent::of(player, realm, *row, run)->entry();
    }
    return entries;
}

const ItemGiver eventItemGiver{ItemType::ItemToActivity, [](Player& player, Item& item, Realm&) {
                                   // The new guid lets a later request name this very item.
                                   item.guid = player.newGuid();
                                   player.activityItems.push_back(std::make_shared<Item>(item));
                               }};

// Routes

// What can't be joined gets a closed record: the client asks until it has one of each.
Json joinActivity(Request& request) {
    const Rows<CalendarRow>& rows = Calendar::rows(request.realm);
    Json entries = Json::object(), records = Json::array();
    for (int32_t id : as<List<int32_t>>(member(request.body, "activityIds"))) {
        // Rows that no item grants have the id 0, so a search for 0 would find one of them.
        const auto granted = id == 0 ? rows.end() : std::ranges::find(rows, id, &CalendarRow::itemId);
        // An id that belongs to an item never falls back to the calendar's showings.
        const auto event = granted == rows.end() ? joinShowing(request, id) : joinByItem(request, **granted);
        if (event) entries[std::to_string(id)] = event->entry();
        records.push_back(event ? event->tell() : Json{{"activityId", id}, {"activityStatus", 0}});
    }
    return {{"activityConfig", std::move(entries)}, {"activityData", std::move(records)}};
}

Json queryActivityInfo(Request& request) {
    const auto event = joinedEvent(request);
    return event ? Json{{"activityInfo", event->tell()}} : Json::object();
}

Json getFutureOpenActivity(Request& request) {
    Json reply = Json::object();
    // Kept apart at first, since the hooks may write to the reply while the list is made.
    Json entries = listFutureEvents(request.player, request.realm, reply);
    reply["activityConfig"] = std::move(entries);
    return reply;
}

Json claimActivityReward(Request& request) {
    const auto event = joinedEvent(request);
    // There is no event whose record could be sent, so the refusal carries just the player's
    // totals.
    if (!event) return refuseClaim(NetErrorCode::ActivityError::ACTIVITY_NOT_FOUND, request.player, nullptr);
    // The claim comes first, so that the changes it makes to any running event go out with the
    // same reply.
    Json reply = event->claimSection();
    tellChangedEvents(request, reply);
    return reply;
}

// A running game may still have a claim under way, so only a new start settles and forgets the events that are over.
void addEventsToLogin(Request& request, Json& reply) {
    auto& [player, body, realm] = request;
    const bool isNewStart = request.number("reconnect") == 0;
    // Asked before the listing, so runs past their time are already marked as ended when their
    // entries are made.
    const std::vector<Shared<ServerEvent>> joined = joinedEvents(player, realm);
    Json entries = listOpenEvents(player, realm, reply), records = Json::array();
    for (const auto& event : joined) {
        const std::string id = std::to_string(event->id());
        // An event from an item is over once it is closed, even ahead of its time. One from the
        // calendar must be kept until its showing ends, or the player could join the same showing
        // again.
        const bool isOver = event->run().ended || (event->run().byItem && !event->isOpen());
        // Comes before the run can be removed below. A run that still owes something stays after
        // this.
        if (isOver && isNewStart) fileUnclaimed(*event);
        if (isOver && !event->owes()) {
            if (isNewStart)
                std::erase_if(player.state<PlayerEvents>().joined,
                              [&](const auto& run) { return run.get() == &event->run(); });
            continue;
        }
        // The list of open events knows only showings of the calendar and trials, so runs from
        // items and ended ones that still owe get their entries here.
        if (!entries.contains(id)) {
            entries[id] = event->entry();
            event->onListed(reply);
        }
        records.push_back(event->tell());
    }
    reply["activityConfig"] = std::move(entries);
    reply["activityData"] = std::move(records);
    reply["activityItems"] = listItemEvents(player, realm);
}

const LoginShare eventsAtLogin{addEventsToLogin};

const Route eventRoutes[] = {
    {"logic.activityHandler.claimActivityReward", "S2CClaimActivityReward", claimActivityReward,
     Same{{"activityId"}, Same::WhenRefused}},
    {"logic.activityHandler.joinActivity", "S2CJoinActivity", joinActivity},
    {"logic.activityHandler.queryActivityInfo", "S2CQueryActivityInfo", queryActivityInfo},
    {"logic.activityHandler.getFutureOpenActivity", "S2CGetFutureOpenActivity", getFutureOpenActivity},
};

// For testers

// Puts the event that the first parameter names into this player's calendar.
Json tryEvent(Request& request, std::int64_t startTime, std::int64_t endTime) {
    auto& [player, body, realm] = request;
    // The row must exist in the calendar; a trial changes only when it takes place.
    const CalendarRow* row = Calendar::row(realm, request.text("param1"));
    if (!row) return failure(NetErrorCode::ActivityError::ACTIVITY_NOT_FOUND);
    const Showing showing = Calendar::outOfTurn(realm, *row, startTime, endTime);
    auto& tried = player.state<PlayerEvents>().tried;
    // One trial for each name: a new one replaces the times of the last.
    std::erase_if(tried, [&](const auto& run) { return run->name == row->name; });
    // This run serves only for its id and times. Joining makes another, so the trial holds no
    // progress.
    tried.push_back(newRun(player, realm, showing));
    return Json::object();
}

// "setActivityConfig NAME START END"
Json setActivityConfig(Request& request) {
    return tryEvent(request, request.number("param2"), request.number("param3"));
}

// "setSuperSale NAME ISLAND START END". An offer's prices follow the player's own island.
Json setSuperSale(Request& request) {
    return tryEvent(request, request.number("param3"), request.number("param4"));
}

Json activityClearData(Request& request) {
    // Nothing unclaimed is paid out here. Trials stay in their list, so they can be joined afresh.
    request.player.state<PlayerEvents>().joined.clear();
    return Json::object();
}

const TesterCommand eventCommands[] = {{"setActivityConfig", setActivityConfig},
                                       {"setSuperSale", setSuperSale},
                                       {"activityClearData", activityClearData}};

}  // namespace
