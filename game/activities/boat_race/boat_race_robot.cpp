/*
 * Moves the rivals of a race by giving them scores that a single bet could have brought. On each
 * update a rival gets a band around the player's score from the distance between their places,
 * collects the sums of bet times payout that land in it, and draws one. A rival placed behind the
 * player can't reach the goal this way, while one placed ahead is set to the goal as soon as the
 * player is there. Scores for a race without a player's score come from a separate draw that uses
 * no band.
 */
#include "game/activities/boat_race/boat_race_robot.h"

#include <algorithm>
#include <cmath>

#include "engine/base/log.h"
#include "game/core/util.h"
#include "game/data/table_manager.h"
#include "game/data/tables/rule_tables.h"

namespace {

constexpr int betList[] = {1, 2, 3, 5, 10, 20, 30, 40, 50, 80, 100, 200, 400, 800, 1500};

// The upper end is never drawn, which the index into the candidates below relies on too, so 50 of
// the 100 numbers are even.
bool isEvenDraw() { return Util::getRandomNum(0, 100) % 2 == 0; }

}  // namespace

void BoatRaceRobot::keys(Keys& key) {
    key("name", name)("fbId", fbId)("avatarId", avatarId);
    key("score", score)("rank", rank)("seat", seat)("showScore", showScore);
}

Shared<BoatRaceRobot> BoatRaceRobot::createRobot(const std::string& name, int seat) {
    constexpr int picturesOfSeat = 100, avatars = 9;
    const auto robot = std::make_shared<BoatRaceRobot>();
    const Shared<TableFBIDs> pictures = TableManager::getFBIDCfg();
    // Each seat draws from its own hundred, so two rivals in different seats can't share a
    // picture: seat 2 gets 200 to 299. A missing or shorter table leaves the id empty.
    const int picture = Util::getRandomNum(0, picturesOfSeat) + seat * picturesOfSeat;
    robot->name = name;
    robot->fbId = pictures && picture < std::ssize(pictures->fbIds) ? pictures->fbIds[picture] : Str("");
    robot->avatarId = Util::getRandomNum(0, avatars);
    robot->seat = seat;
    return robot;
}

// In single precision, each step rounded by itself.
std::pair<int64_t, int64_t> BoatRaceRobot::band(int playerScore, int placesBehind) {
    const int64_t score = playerScore;
    const auto times = [=](float factor) {
        return static_cast<int64_t>(std::floor(factor * static_cast<float>(playerScore)));
    };
    // For a player at 1000, a rival one place behind gets 800 to 1100, so it may briefly lead, and
    // one two places behind gets 600 to 800.
    if (placesBehind >= 1) {
        const float lag = static_cast<float>(placesBehind - 1) * 0.2f;
        return {times(0.8f - lag), times(placesBehind == 1 ? 1.1f : 1.0f - lag)};
    }
    // From two places ahead on, the lag is negative and lifts both factors. One place ahead of a
    // player at 100, the margins widen the band to 50 to 150; at 1000 the factors win and give 900
    // to 1200.
    const float lag = static_cast<float>(placesBehind + 1) * 0.2f;
    const int64_t low = times(1.0f - lag), high = times(1.2f - lag);
    switch (placesBehind) {  // the margins keep a leader ahead while the scores are small
        case -1: return {std::min(std::max<int64_t>(0, score - 50), times(0.9f)), std::max(score + 50, high)};
        case -2: return {std::min(score + 50, low), std::max(score + 100, high)};
        case -3: return {std::min(score + 100, low), std::max(score + 200, high)};
        case -4: return {std::min(score + 200, low), std::max(score + 400, high)};
        default: return {low, high};
    }
}

void BoatRaceRobot::robotScoreUpdate(int playerScore, int goalScore, int playerRank,
                                     std::span<const int> payoutList) {
    const bool placedBehind = rank > playerRank;
    if (score >= goalScore) return;
    // A rival that should be behind but is level or better sits out about half of its updates,
    // which lets the player pass.
    if (placedBehind && score >= playerScore && isEvenDraw()) return logInfo("rank: {} : , no update", rank);

    const auto [low, high] = band(playerScore, rank - playerRank);
    // A score that several pairs of bet and payout reach is listed once for each, and is drawn
    // more often for it.
    std::vector<int64_t> candidates;
    for (const int64_t bet : betList)
        for (const int payout : payoutList)
            if (const int64_t reached = score + bet * payout; reached >= low && reached <= high)
                candidates.push_back(reached);
    int64_t next =
        candidates.empty() ? score : candidates[Util::getRandomNum(0, static_cast<int>(candidates.size()))];

    // The whole step is dropped rather than capped, since a cap would put this rival on the goal.
    if (placedBehind && next >= goalScore)
        return logInfo("rank: {} : [{} , {}] , no update", rank, low, high);
    // This overrides the draw, even an empty one: a rival placed ahead must have finished once the
    // player has.
    if (rank < playerRank && playerScore >= goalScore) next = goalScore;
    const int32_t last = std::exchange(score, static_cast<int32_t>(std::min<int64_t>(next, goalScore)));
    logInfo("rank: {} : [{} , {}] , last : {} , now : {}", rank, low, high, last, score);
}

// About half of the rivals stay at 0. The others repeat one step 5 to 10 times, and a step that
// would touch the goal is skipped: with steps of 200 and a goal of 1000 the result is 800.
int BoatRaceRobot::randomScore(int goalScore) {
    if (isEvenDraw()) return 0;
    const int step = 2 * betList[Util::getRandomNum(0, std::ssize(betList))];
    int result = 0;
    for (int steps = Util::getRandomNum(5, 11); steps > 0; --steps)
        if (result + step < goalScore) result += step;
    return result;
}
