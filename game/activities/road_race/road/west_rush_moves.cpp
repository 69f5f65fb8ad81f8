/*
 * Carries the runner from the tile where he stood to the server's count, as a routine of one or
 * two legs, each a chain of stretches that break off at milestones. A skip stops that routine and
 * starts a shorter one through the same play(), so finish() is the end of both. Until then `step`
 * keeps its old value, unless a skip moves it, and tiles on the way are passed as arguments.
 */
#include <algorithm>

#include "game/activities/road_race/road/player_controller.h"
#include "game/activities/road_race/road/west_rush_road_controller.h"
#include "game/activities/road_race/road/west_rush_scene_helper.h"
#include "game/activities/road_race/road/west_rush_scene_manager.h"
#include "game/activities/road_race/screen/west_rush_section_reward_controller.h"
#include "game/activities/road_race/screen/west_rush_ui_controller.h"
#include "game/flow/popup_order.h"

// A move is one routine, which a skip replaces: so it finishes, and pays, once.
Later<bool> WestRushSceneManager::playerMove(Move move) {
    currentMove = std::move(move);
    // The fresh Later must be in place before the routine starts, since finish() sets whichever
    // one `arrived` holds then.
    arrived = Later<bool>();
    moving = run(*this, play(currentMove, false));
    return arrived;
}

Flow<> WestRushSceneManager::play(Move move, bool skipMove) {
    // Never behind the runner: with the event gone the goal is his own tile, and no stretch is
    // run.
    const int to = std::max(step, race ? race->getTrailCount() : 0);
    const Gait gait = move.megaMove ? Gait::MegaMove : Gait::Run;
    const std::int64_t length = std::int64_t{move.moves} * move.bet;

    // From step 100 with 5 moves at bet 3 and a goal of 140, he runs to 115 and dashes on to 140.
    // If the first leg would reach the goal, there is one leg only. The 64-bit product is cast to
    // int only once it is known to be below the goal.
    if (move.hasDash && length > 0 && step + length < to) {
        midwayDashStep = step + static_cast<int>(length);
        if (auto* tile = getStageByStep(midwayDashStep)) tile->setStageItem(TrailMark::Dash, true);
        co_await runLeg(step, midwayDashStep, move.bet, gait, TrailMark::Dash, skipMove);
        co_await runLeg(midwayDashStep, to, move.bet, Gait::Dash, TrailMark::None, false);
    } else {
        co_await runLeg(step, to, move.bet, gait, race ? race->getItemByStep(to) : TrailMark::None, skipMove);
    }
    finish(move, to);
}

Flow<> WestRushSceneManager::runLeg(int from, int to, int bet, Gait gait, TrailMark endMark, bool skipMove) {
    for (bool first = true; from < to; first = false) {
        const Stretch stretch = Stretch::plan(from, to, bet, gait, endMark != TrailMark::None, milestones);
        // The first stretch of a dash or of a skipped move offers no skip, but a stretch after a
        // box does. At bet 3, nine tiles bring the button (9 / 3 = 3) and eight do not.
        const bool offersSkip = !first || (!skipMove && gait != Gait::Dash);
        if (offersSkip &&
            Stretch::isWorthSkipping(to - from, first ? std::min(bet, 10) : stretch.tilesPerHop))
            uiController->showSkipButton();

        co_await player->moveAnim(stretch, gait, endMark, skipMove && first);
        // Only this moves the loop on, so a plan must end beyond its start.
        from = stretch.end;
        checkCurStage(from);
        if (stretch.endsAtBox) co_await checkBoxReward(from);
    }

    const bool finds = endMark == TrailMark::Coin || endMark == TrailMark::Spin;
    if (!finds && endMark != TrailMark::Dash) co_return co_await player->cameraAlign();
    // The camera is not waited for here, so a dash follows at once and a find holds the move for
    // just 0.2 seconds.
    run(*player, player->cameraAlign());
    if (finds) co_await seconds(0.2);
}

void WestRushSceneManager::finish(const Move& move, int arrivedAt) {
    // Set before `arrived`, so that whoever waits for the move reads the new step.
    step = arrivedAt;
    midwayDashStep = 0;
    if (move.trailItem && curStage) after(*curStage, 0.1, [tile = curStage] { tile->clearEffect(); });
    arrived.set(true);
}

Flow<> WestRushSceneManager::checkBoxReward(int boxStep) {
    if (!race || !race->isBoxDue()) co_return;
    // The boxes do not know their tile, so the right one is found by its z, one tile after the
    // milestone. A negative boxStep names no tile, and the bar then falls back on `step`.
    const float boxZ = RoadLayout::placeOf(std::max(boxStep, 0) + 1).z;
    for (const Ref<Object>& box : {giftBox1, giftBox2})
        if (box && std::abs(box->position().z - boxZ) < 0.1f) scaleTo(*box, 0, 1);
    co_await closed(WestRushSectionRewardController::createAndPopup(*race.get(), *uiController));
    uiController->refreshProgress(boxStep < 0 ? step : boxStep);
}

// `arrived` is left alone: the caller of playerMove still waits for it, and the new routine sets
// it.
void WestRushSceneManager::skipFunction() {
    if (!moving.isRunning() || !race) return;
    moving.stop();
    player->stopMoveAnim();
    moving = run(*this, skip());
}

// Behind a dust storm the runner is put just before his goal, or before the next box.
Flow<> WestRushSceneManager::skip() {
    const int goal = race->getTrailCount(), box = race->getTrailMax();
    const bool stopsAtBox = race->isBoxDue() && box > step;
    // With a goal of 60, bet 5 puts him on 57 and bet 1 on 59, while a box due at 50 puts him on
    // 49, so that the last hop lands on the milestone. This comes before the road is reset, since
    // gift boxes are shown only ahead of `step`.
    step = stopsAtBox ? box - 1 : std::max(step, goal - std::min(3, currentMove.bet));
    midwayDashStep = 0;
    view->skipEffect->play("storm");

    co_await seconds(0.1);
    resetRoadByStep(step);
    player->idle();
    placeRunner();
    if (!currentMove.megaMove) co_await seconds(0.7);

    Move rest = currentMove;
    // The length of the first leg counts from the old step, so a dash measured from the new one
    // would start on the wrong tile.
    rest.hasDash = false;
    co_await play(rest, true);
}
