// The calendar of seven days, and the track of milestones that counts every claimed day.
#include "game/net/net_error_code.h"
#include "server/route.h"
#include "server/routes/daily/daily_table.h"
#include "server/routes/events/battle_pass/pass_quests.h"
#include "server/routes/events/event_hooks.h"

namespace {

// Holds two separate counts. The place in the calendar starts over after a missed day, while the
// track only counts claims and isn't set back by a gap.
struct DailyBonus {
    static constexpr auto name = "dailyBonus";

    int64_t lastDay = 0;    // UTC, of the last claim
    int32_t lastPlace = 0;  // of that claim in the calendar, from 1
    int32_t daysOnTrack = 0;
    // 0 when none of the current track is claimed.
    int32_t lastMilestone = 0;  // that is claimed, by its days

    void keys(Keys& key) {
        key("lastDay", lastDay)("lastPlace", lastPlace);
        key("daysOnTrack", daysOnTrack)("lastMilestone", lastMilestone);
    }

    // With "--dailyBonus off" it never greets the player.
    bool isClaimed(const Realm& realm) const {
        return lastDay == realm.today() || realm.setting("dailyBonus") == "off";
    }
    // The place of today's claim, whether made or still to come. After a claim yesterday at place
    // 3 it's 4; after a missed day, or after the last day of the calendar, it's 1 again.
    int32_t place(const Realm& realm) const {
        if (lastDay == realm.today()) return lastPlace;
        const bool goesOn = lastDay == realm.today() - 1 && lastPlace < std::ssize(dailyTable(realm, "days"));
        return goesOn ? lastPlace + 1 : 1;
    }
    // Takes the first row above the last claimed one, so the table must list its milestones by
    // rising dayCount. Null means that the track is finished.
    const Json* nextMilestone(const Realm& realm) const {
        for (const Json& milestone : dailyTable(realm, "milestones"))
            if (as<int32_t>(member(milestone, "dayCount")) > lastMilestone) return &milestone;
        return nullptr;
    }
    Json describeTrack() const {
        return {{"accumulativeDayCount", daysOnTrack}, {"accumulativeClaimed", lastMilestone}};
    }
};

// A finished track stays on show for the rest of its day.
DailyBonus& bonusOfToday(Request& request) {
    DailyBonus& bonus = request.player.state<DailyBonus>();
    // Starts the next track on the first unclaimed day after the last milestone. Days beyond that
    // milestone are carried over: with 30 days counted and the last milestone at 28, the new track
    // begins at 2.
    if (!bonus.isClaimed(request.realm) && !bonus.nextMilestone(request.realm))
        bonus.daysOnTrack -= std::exchange(bonus.lastMilestone, 0);
    return bonus;
}

// The reply describes the track as it stands, so callers must update their counts before this
// call.
Json payBonus(Request& request, const Json& items) {
    auto& [player, body, realm] = request;
    Json reply = player.state<DailyBonus>().describeTrack();
    reply["items"] = writeValue(realm.give(player, dailyPrizes(items, player, realm)));
    tellChangedEvents(request, reply);
    return reply;
}

Json getDailyBonus(Request& request) {
    auto& [player, body, realm] = request;
    // Even a request that only looks can begin a new track here, so the counts shown are those
    // that a claim would go on from.
    const DailyBonus& bonus = bonusOfToday(request);
    Json reply = bonus.describeTrack();
    reply["todayClaimed"] = bonus.isClaimed(realm) ? 1 : 0;
    reply["dayCount"] = bonus.place(realm);
    reply["expireTime"] = realm.untilTomorrow();
    for (const Json& day : dailyTable(realm, "days"))
        reply["dailyBonusList"].push_back(writeValue(dailyPrizes(day, player, realm)));
    // Each milestone is copied, since its rewards are replaced by the amounts for this player and
    // the table must keep its own.
    for (Json milestone : dailyTable(realm, "milestones")) {
        milestone["rewards"] = writeValue(dailyPrizes(milestone["rewards"], player, realm));
        reply["accumulativeBonusList"].push_back(std::move(milestone));
    }
    return reply;
}

Json claimDailyBonus(Request& request) {
    const Realm& realm = request.realm;
    DailyBonus& bonus = bonusOfToday(request);
    if (bonus.isClaimed(realm)) return failure(NetErrorCode::Common::DAILY_BONUS_HAS_CLAIMED);
    // Has to come before lastDay is set: afterwards place would take today as claimed and return
    // the old place.
    bonus.lastPlace = bonus.place(realm);
    bonus.lastDay = realm.today();
    ++bonus.daysOnTrack;
    countForPass(request.player, request.realm, BattlePassQuestType::DAILY_BONUS);
    // Places count from 1, the table's elements from 0.
    return payBonus(request, element(dailyTable(realm, "days"), bonus.lastPlace - 1));
}

Json claimAccumulativeBonus(Request& request) {
    // Read directly, without starting a new track: a finished one has no next milestone and is
    // refused below.
    DailyBonus& bonus = request.player.state<DailyBonus>();
    const Json* milestone = bonus.nextMilestone(request.realm);
    const int32_t days = milestone ? as<int32_t>(member(*milestone, "dayCount")) : 0;
    // Milestones are claimed in order and the client must name the next one. With 7 claimed and 14
    // next, a request for 21 is refused even after 25 days.
    if (!milestone || days != request.number("bonusDay") || days > bonus.daysOnTrack)
        return failure(NetErrorCode::Common::DAILY_BONUS_HAS_CLAIMED);
    bonus.lastMilestone = days;
    return payBonus(request, member(*milestone, "rewards"));
}

// "clear" forgets all days; "next" makes the last claim yesterday's.
Json setDailyBonus(Request& request) {
    DailyBonus& bonus = request.player.state<DailyBonus>();
    if (request.text("param1") == "clear") bonus = {};
    else if (request.text("param1") == "next") bonus.lastDay = request.realm.today() - 1;
    else return failure(NetErrorCode::Common::INVALID_PROTO_ARGUMENTS);
    return Json::object();
}

const TesterCommand dailyBonusCommand{"setDailyBonus", setDailyBonus};
const Route dailyBonusRoutes[] = {
    {"logic.logicHandler.getDailyBonus", "S2CGetDailyBonus", getDailyBonus},
    {"logic.logicHandler.claimDailyBonus", "S2CClaimDailyBonus", claimDailyBonus,
     Same{{}, Same::WhenRefused}},
    {"logic.logicHandler.claimAccumulativeBonus", "S2CClaimAccumulativeBonus", claimAccumulativeBonus,
     Same{{"bonusDay"}, Same::WhenRefused}},
};

}  // namespace
