/*
 * Works out which events take place in a span of time, and gives each showing an id.
 * Calendar::between asks either the weekly hours of the rows or, if the setting "events" isn't
 * empty, the setting alone, and then drops what lies outside the span. Weekly showings take their
 * id from the hour they start, those out of turn from the second. The same showing thus gets the
 * same id on every call, with nothing stored.
 */
#include "server/routes/events/calendar.h"

#include <algorithm>
#include <sstream>

#include "server/realm.h"

void CalendarRow::keys(Keys& key) {
    key("name", name)("type", type)("islands", islands)("appVersion", appVersion)("hours", hours)("with",
                                                                                                  with);
    key.in("item")("id", itemId)("minutes", itemMinutes);
    key("weeks", weeks)("config", config);
}

// Both ends belong to the range, and a negative last one leaves it open: 5 and -1 mean island 5
// and all later. A list without exactly two numbers fits no island.
bool CalendarRow::isFor(int32_t island) const {
    return islands.size() == 2 && island >= islands[0] && (islands[1] < 0 || island <= islands[1]);
}

namespace {

// An id is the row's number in its last three digits, and before them what tells its showings apart. A row keeps
// its number when rows of other types come.
int32_t showingId(const Realm& realm, const CalendarRow& row, int64_t occasion) {
    // The third row of type 7 gets 7 * 10 + 2 = 72, and with occasion 500 the id 500072. Only rows
    // of the same type move the number, so a new row belongs after the others of its type.
    int32_t number = row.type * 10;
    for (const auto& other : Calendar::rows(realm)) {
        if (other.get() == &row) break;
        number += other->type == row.type;
    }
    return static_cast<int32_t>(occasion * 1000 + number % 1000);
}

std::vector<Showing> weeklyShowings(const Realm& realm, int64_t from, int64_t to) {
    // The clock starts on a Thursday, 1 January 1970, so the first Monday came four days later.
    constexpr int64_t week = 7 * Realm::dayMs, firstMonday = 4 * Realm::dayMs;
    std::vector<Showing> showings;
    for (const auto& row : Calendar::rows(realm)) {
        const int64_t turn = week * std::max(row->weeks, 1);
        // Goes back to the Monday on which the current turn began, and then one turn more. For a
        // weekly row asked about on a Wednesday, that is Monday of the week before, whose hours
        // may run past 168.
        const int64_t turnBefore =
            from - (from - firstMonday) % turn - turn;  // what began then may still be on
        for (int64_t monday = turnBefore; monday <= to; monday += turn)
            for (const List<int32_t>& hours : row->hours) {
                if (hours.size() != 2) continue;
                const int64_t start = monday + hours[0] * Realm::hourMs,
                              end = monday + hours[1] * Realm::hourMs;
                showings.push_back({row.get(), showingId(realm, *row, start / Realm::hourMs), start, end});
            }
    }
    return showings;
}

std::vector<std::string> partsOf(const std::string& text, char separator) {
    std::vector<std::string> parts;
    std::istringstream stream(text);
    for (std::string part; std::getline(stream, part, separator);) parts.push_back(part);
    return parts;
}

std::vector<Showing> showingsOfSetting(const Realm& realm, const std::string& setting) {
    std::vector<Showing> showings;
    for (const std::string& wish : partsOf(setting, ',')) {
        std::vector<std::string> parts = partsOf(wish, ':');
        // Parts that were left out become empty texts, so "a" can be read like "a:20:80", with 0
        // and 86'400 seconds in their place.
        parts.resize(3);
        const CalendarRow* wished = Calendar::row(realm, parts[0]);
        if (!wished) continue;
        const auto moment = [&](const std::string& text, int32_t otherwise) {
            int32_t seconds = 0;
            return realm.startTime() + int64_t{1000} * (readNumber(text, seconds) ? seconds : otherwise);
        };
        List<Str> names = wished->with;
        names.insert(names.begin(), wished->name);
        for (const Str& name : names) {
            const CalendarRow* row = Calendar::row(realm, name);
            if (!row) continue;
            const Showing showing =
                Calendar::outOfTurn(realm, *row, moment(parts[1], 0), moment(parts[2], 86'400));
            // An event named twice, or brought along by another, has the same id if it starts in
            // the same second; the first one stays, with its end.
            if (std::ranges::count(showings, showing.id, &Showing::id) == 0) showings.push_back(showing);
        }
    }
    return showings;
}

}  // namespace

const Rows<CalendarRow>& Calendar::rows(const Realm& realm) {
    return realm.tableAs<Rows<CalendarRow>>("event_calendar");
}

const CalendarRow* Calendar::row(const Realm& realm, std::string_view name) {
    for (const auto& row : rows(realm))
        if (std::string_view(row->name) == name) return row.get();
    return nullptr;
}

std::vector<Showing> Calendar::between(const Realm& realm, int64_t from, int64_t to) {
    const std::string setting = realm.setting("events");
    auto showings = setting.empty() ? weeklyShowings(realm, from, to) : showingsOfSetting(realm, setting);
    // An end at exactly `from` is over, while a start at exactly `to` is still in. With both
    // equal, this asks what is on at one moment.
    std::erase_if(showings, [&](const Showing& one) { return one.endTime <= from || one.startTime > to; });
    return showings;
}

// Counted in seconds, above the hours that the weekly ones count.
Showing Calendar::outOfTurn(const Realm& realm, const CalendarRow& row, int64_t startTime, int64_t endTime) {
    // The occasion lies between 1,000,000 and 1,999,999, so an id is at most 1,999,999,999 and
    // fits 32 bits.
    constexpr int64_t million = 1'000'000;
    return {&row, showingId(realm, row, million + std::abs(startTime / 1000 % million)), startTime, endTime};
}
