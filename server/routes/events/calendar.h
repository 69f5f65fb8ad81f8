#pragma once

#include <string_view>
#include <vector>

#include "game/data/tables/table.h"

class Realm;

// An event of assets/tables/event_calendar.json.
struct CalendarRow : TableRow<CalendarRow> {
    Str name;  // also that of its bundle
    int32_t type = 0;
    List<int32_t> islands;      // the first and the last, which is -1 for all
    int32_t appVersion = 0;     // the least that knows it
    List<List<int32_t>> hours;  // from and to, counted from Monday 00:00 UTC, every week
    int32_t weeks = 0;          // instead only once in so many weeks, for one that lasts longer
    List<Str> with;             // the events that the setting opens along with it
    int32_t itemId = 0;         // of the item that grants it, if there is one
    int32_t itemMinutes = 0;
    Json config;  // the further keys of its entry

    void keys(Keys& key);
    bool isFor(int32_t island) const;
};

// One time that an event takes place.
struct Showing {
    const CalendarRow* row = nullptr;
    int32_t id = 0;
    int64_t startTime = 0;
    int64_t endTime = 0;
};

// When the events take place. The setting "events" stands in for the rows' hours: "a,b" opens those for a day from
// the server's start, "a:20:80" from 20 to 80 seconds after it, "none" nothing.
namespace Calendar {

const Rows<CalendarRow>& rows(const Realm& realm);
const CalendarRow* row(const Realm& realm, std::string_view name);

std::vector<Showing> between(const Realm& realm, int64_t from,
                             int64_t to);  // those that are on at any moment of it
Showing outOfTurn(const Realm& realm, const CalendarRow& row, int64_t startTime, int64_t endTime);

}  // namespace Calendar
