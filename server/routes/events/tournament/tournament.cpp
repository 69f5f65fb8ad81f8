/*
 * Ranks the player against computer rivals and pays for sections during the event and for the rank
 * after it. The rivals' points aren't stored: ranking works them out from the time passed at each
 * call. updateRank copies the player's place into the record, onEnd fixes it and marks a prize as
 * waiting, and claimActivityRankReward pays that once.
 */
#include <fmt/format.h>

#include <algorithm>
#include <cmath>

#include "game/core/saturate.h"
#include "game/data/records/activity_rank_info.h"
#include "game/net/net_error_code.h"
#include "server/routes/events/counting/counting_event.h"

namespace {

using TournamentError = NetErrorCode::ActivityError;

// The player against a group of computer players, each of whom gathers points at a steady pace.
struct Tournament : CountingEvent {
    // Kept in awardClaimStatus. It becomes Waiting only at the end and only for a ranked player,
    // and Claimed when the prize is paid.
    enum Award { None, Waiting, Claimed };

    // Goes through grown, as the rivals' goals do, so both scale alike.
    int32_t minimum() const { return grown(as<int32_t>(config("rankMinCollect"))); }

    void describe(Json& entry) override {
        CountingEvent::describe(entry);
        entry["rankMinCollect"] = minimum();
        // The rivals' final points stay on the server.
        entry.erase("rivalPoints");
        for (Json& band : entry["tournamentRewards"]["tournamentRewards"])
            band["reward"] = writeValue(prizes(member(band, "reward")));
    }

    void onJoin() override {
        record().collectionSymbolId = as<int32_t>(config("collectSymbolId"));
        record().rankGroupName = row().name;
        beginSection(0);
        updateRank();
    }
    // Rivals gain with time alone, so the stored rank can be out of date even if the player did
    // nothing.
    void onListed(Json&) override { updateRank(); }

    void gain(int32_t count) override {
        record().collectCount = saturatedSum(record().collectCount, count);
        updateRank();
    }

    // The ranking

    // "rivalPoints" are what they have at the end. Who has which changes from one tournament to the next.
    List<Shared<ActivityRankInfo>> ranking() const {
        List<Shared<ActivityRankInfo>> rows;
        const auto add = [&](const Player& one, int32_t points) {
            // Holds for the player too, who then has no row and no rank.
            if (points < minimum()) return;
            const auto row = std::make_shared<ActivityRankInfo>();
            row->player = KPlayer::getPlayerFromProfile(one);
            row->collectCount = points;
            rows.push_back(row);
        };
        add(player(), record().collectCount);

        // At least 1, as it is divided by below.
        const int64_t length = std::max<int64_t>(record().endTime - record().startTime, 1);
        const int64_t passed = std::clamp<int64_t>(realm().now() - record().startTime, 0, length);
        constexpr double headStart = 0.1;  // or the first to look would find an empty ranking
        // A run marked as ended counts as complete, whatever the clock says.
        const double time = run().ended ? 1 : static_cast<double>(passed) / static_cast<double>(length);
        // Halfway through, the share is 0.1 + 0.9 * 0.5 = 0.55, so a rival with a goal of 200 has
        // 110 points.
        const double share = std::lerp(headStart, 1, time);
        const auto goals = as<List<int32_t>>(config("rivalPoints"));
        for (std::size_t i = 0; i < goals.size(); ++i) {
            const auto rival = realm().players().find(fmt::format("bot{}", i + 1));
            if (rival == realm().players().end()) continue;
            // With 10 goals and an id of 12000, the first rival gets goal (0 + 12) % 10 = 2 and
            // the second (7 + 12) % 10 = 9. No two share a goal unless the number of goals is a
            // multiple of 7.
            const int32_t goal = goals[(i * 7 + static_cast<std::size_t>(id()) / 1000) % goals.size()];
            add(rival->second, static_cast<int32_t>(grown(goal) * share));
        }

        // The player was added first and the sort is stable, so the player stands above rivals
        // with the same points. Ranks start at 0.
        std::ranges::stable_sort(rows, std::greater(), &ActivityRankInfo::collectCount);
        for (int32_t rank = 0; rank < std::ssize(rows); ++rank) rows[rank]->rank = rank;
        return rows;
    }

    // Not with every look: a record that only moved in rank would wipe the points that the client has yet to show.
    void updateRank() {
        // Stays at -1 when the player has too few points for a row.
        record().activityRank = -1;
        for (const Shared<ActivityRankInfo>& row : ranking())
            if (row->player->_id == player()._id) record().activityRank = row->rank;
    }

    // Sections, whose thresholds count from the tournament's start

    void beginSection(int32_t index) {
        // Past the last section the index equals their number and the old threshold stays. That is
        // why isSectionFull asks isSectionLeft first.
        const auto all = sections();
        record().collectRewardIndex = index;
        if (index < std::ssize(all)) record().collectMax = all[index]->collectCount;
    }

    bool isSectionLeft() const { return record().collectRewardIndex < std::ssize(sections()); }
    bool isSectionFull() const override {
        return isSectionLeft() && record().collectCount >= record().collectMax;
    }
    Items takeSection() override {
        const int32_t index = record().collectRewardIndex;
        beginSection(index + 1);
        return sections().at(index)->items;
    }
    Json claimSection() override {
        return isSectionLeft() ? CountingEvent::claimSection()
                               : refuseClaim(TournamentError::COLLECT_REWARD_INDEX_MAX, player(), this);
    }

    // The end

    void onEnd() override {
        // The rank must be fresh here, since it decides whether a prize waits and, later, which
        // one.
        updateRank();
        if (record().activityRank >= 0) record().awardClaimStatus = Waiting;
    }
    bool owes() const override { return record().awardClaimStatus == Waiting; }

    Items rankPrize() const {
        // Bands count places from 1. With bands that end at 1, 3 and -1, rank 2 is place 3 and
        // gets the second. The first match wins, so they must be listed in rising order, and -1
        // takes all the rest.
        const int32_t place = record().activityRank + 1;
        for (const Json& band : member(config("tournamentRewards"), "tournamentRewards")) {
            const int32_t last = as<int32_t>(member(band, "rankEnd"));
            if (last == -1 || place <= last) return prizes(member(band, "reward"));
        }
        return {};
    }
};

const EventClass<Tournament> tournamentRules{ActivityType::TOURNAMENT};

Json getActivityRank(Request& request) {
    const auto tournament = joinedEvent<Tournament>(request);
    if (!tournament) return failure(TournamentError::ACTIVITY_NOT_FOUND);
    // Brings the record's rank in line with the list that is sent.
    tournament->updateRank();
    return {{"rankInfoList", writeValue(tournament->ranking())}};
}

Json claimActivityRankReward(Request& request) {
    const auto tournament = joinedEvent<Tournament>(request);
    if (!tournament) return failure(TournamentError::ACTIVITY_NOT_FOUND);
    ActivityData& record = tournament->record();
    if (!tournament->run().ended) return failure(TournamentError::RANK_REWARD_CAN_NOT_CLAIM);
    // Asked before owes(), because an unranked player never has a prize waiting and would be told
    // that it was already claimed.
    if (record.activityRank < 0) return failure(TournamentError::RANK_REWARD_NOT_IN_RANK);
    if (!tournament->owes()) return failure(TournamentError::RANK_REWARD_CLAIMED);

    // Set before the changed events are told, and it makes owes() false for the next request.
    record.awardClaimStatus = Tournament::Claimed;
    Json reply{{"items", writeValue(request.realm.give(request.player, tournament->rankPrize()))}};
    tellChangedEvents(request, reply);
    return reply;
}

const Route tournamentRoutes[] = {
    {"logic.activityHandler.getActivityRank", "S2CGetActivityRank", getActivityRank},
    {"logic.activityHandler.claimActivityRankReward", "S2CClaimActivityRankReward", claimActivityRankReward,
     Same{{"activityId"}, Same::WhenRefused}}};

}  // namespace
