/*
 * Shows the player's rank on the tournament's icon and leads from there to the ranking. When
 * points come in, the icon lets them land first, then pops the badge to the new rank, and then
 * either opens the ranking for a first rank or slides out a small progress bar. The shown rank is
 * kept apart from the record's, since the animation needs the difference. Openings of the ranking
 * by tap and by animation share one coroutine.
 */
#include "game/activities/tournament/tournament_entrance_controller.h"

#include "game/activities/tournament/tournament_activity.h"
#include "game/activities/tournament/tournament_holders.h"
#include "game/activities/tournament/tournament_progress_controller.h"
#include "game/activities/tournament/tournament_ranking_screens.h"
#include "game/flow/popup_order.h"
#include "game/net/messages/activity.h"
#include "game/net/request.h"
#include "game/ui/until_answered.h"

void TournamentEntranceController::setActivity(int id) {
    holder = object().getOrAdd<TournamentEntranceHelper>();
    ActivityEntranceController::setActivity(id);
    if (!tournament()) return;
    listenToChangedValue();
    refreshRank();

    progressController = tournament()->createTournamentProgress(false);
    if (!progressController) return;
    progressController->placeIn(*holder->progressNode, 0.8f);
    progressController->setActivityId(*tournament(), nullptr);
    // The bar waits hidden until showProgressAnim slides it out.
    progressController->object().setActive(false);
}

void TournamentEntranceController::DestroySelf() {
    if (progressController) progressController->Close();
    ActivityEntranceController::DestroySelf();
}

TournamentActivity* TournamentEntranceController::tournament() const {
    return dynamic_cast<TournamentActivity*>(activity());
}

void TournamentEntranceController::refreshTime() {
    ActivityEntranceController::refreshTime();
    // While points are still due to fly in, the old rank stays, so that showActivityAnim has a
    // change to show.
    if (tournament() && !isShowingValue() && tournament()->getChangedValue() == 0) refreshRank();
}

void TournamentEntranceController::refreshRank() {
    if (!tournament()) return;
    // Turns ranks from 0 into places from 1: rank 2 shows as 3, and the unranked -1 becomes 0,
    // which hides the badge.
    nowRank = std::max(tournament()->standing().activityRank + 1, 0);
    holder->rankLabel->setText(nowRank > 0 ? std::to_string(nowRank) : "");
    holder->rankBadge->setActive(nowRank > 0);
}

void TournamentEntranceController::onClick() {
    TournamentActivity* event = tournament();
    if (!event || !canOpenActivity()) return;
    if (event->standing().collectCount < event->getRankMinCollect()) event->onEntranceClicked();
    else run(*this, openTournamentMain(false));
}

Flow<> TournamentEntranceController::openTournamentMain(bool firstInRank) {
    // A second call during the request finds the flag up and returns, so two rankings can't open.
    // The flag goes down before the ranking shows.
    if (std::exchange(rankNetFlag, true)) co_return;
    C2SGetActivityRank ask;
    ask.activityId = activityId;
    Answer<S2CGetActivityRank> answer;
    do {
        answer = co_await request<S2CGetActivityRank>(ask, {.spinner = Spinner::AtOnce});
        if (!answer.succeeded()) co_await noticeRead(answer.errorText());
    } while (!answer && firstInRank);
    rankNetFlag = false;

    // Fetched anew, because the event may have ended during the request.
    TournamentActivity* event = tournament();
    if (!answer.succeeded() || !event || !event->isJoinActivity()) co_return;
    // The list is fresher than the record, so its rank is written back and badge and ranking
    // agree. Without an own row the record stays.
    if (const int own = ownRowOf(answer->rankInfoList); own >= 0)
        event->getActivityData()->activityRank = answer->rankInfoList[own]->rank;
    refreshRank();
    co_await closed(TournamentMainController::createAndPopup(answer->rankInfoList, *event, firstInRank));
}

Flow<> TournamentEntranceController::showActivityAnim() {
    co_await flyIcons(activity()->getChangedValue());
    // The shown place counts from 1: if it is 5 and the record now says rank 2, then 5 differs
    // from 3 and the badge pops.
    if (tournament() && nowRank != tournament()->standing().activityRank + 1) {
        const Hold lock = UIManager::Instance().LockTouches();
        co_await scaleTo(*holder->rankBadge, 1.25f, 0.21);
        refreshRank();
        co_await scaleTo(*holder->rankBadge, 1, 0.21);
    }

    if (const TournamentActivity* event = tournament(); event && event->isOpen()) {
        if (event->isFirstInRank()) {
            co_await openTournamentMain(true);
            // The small bar had no animation on this path, so it is laid out at once for the
            // current section.
            if (progressController) progressController->resetProgressRewardList(false);
        } else if (nowRank > 0 && progressController) {
            co_await progressController->showProgressAnim();
        }
    }
}
