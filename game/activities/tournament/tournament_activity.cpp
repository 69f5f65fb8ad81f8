/*
 * Reads the tournament's config, keeps the player's record and decides from both which popup comes
 * next. The reward bands are unrolled into a list with one entry per rank, which the end and the
 * prize preview both draw on. Rank and points are read through standing(), which answers with rank
 * -1 while there is no record. During the event a full section is paid through the reward popup;
 * at the end a coroutine shows the last ranking and then one of two prize screens.
 */
#include "game/activities/tournament/tournament_activity.h"

#include "game/activities/activity_manager.h"
#include "game/activities/tournament/tournament_entrance_controller.h"
#include "game/activities/tournament/tournament_info_screens.h"
#include "game/activities/tournament/tournament_progress_controller.h"
#include "game/activities/tournament/tournament_ranking_screens.h"
#include "game/activities/tournament/tournament_reward_screens.h"
#include "game/data/records/activity_type.h"
#include "game/data/records/collect_item.h"
#include "game/flow/popup_order.h"
#include "game/flow/popup_turn.h"
#include "game/hud/top_ui_controller.h"
#include "game/net/messages/activity.h"
#include "game/net/request.h"
#include "game/ui/until_answered.h"

static const ActivityClass<TournamentActivity> tournamentClass{ActivityType::TOURNAMENT};

void TournamentActivity::onInit(const Json& config) {
    ActivityBase::onInit(config);
    updateActivityConfig(config);
}

void TournamentActivity::updateActivityConfig(const Json& config) {
    readCountingRules(config);
    _rankMinCollect = as<int>(member(config, "rankMinCollect"));
    _stageBox = as<List<std::int32_t>>(member(config, "stage"));

    // Caps the unrolled list, so a band with a huge rankEnd can't fill the memory.
    constexpr int mostRanks = 10'000;
    _rankRewardList.clear();
    for (const Json& band :
         as<List<Json>>(member(member(config, "tournamentRewards"), "tournamentRewards"))) {
        Items reward = as<Items>(member(band, "reward"));
        std::erase(reward, nullptr);
        // Both ends of a band count: rankBegin 4 and rankEnd 10 add seven copies. Entries are
        // appended without looking at the rank number, so the bands have to come in order and
        // without gaps for index and rank to agree.
        const int last = as<int>(member(band, "rankEnd"));
        // A rankEnd of -1 marks the band for everybody else: it becomes the normal reward and adds
        // nothing to the list.
        if (last == -1) _rankNormalReward = reward;
        for (std::int64_t rank = as<int>(member(band, "rankBegin"));
             last != -1 && rank <= last && std::ssize(_rankRewardList) < mostRanks; ++rank)
            _rankRewardList.push_back(reward);
    }
}

void TournamentActivity::updateActivityData(Shared<ActivityData> data) {
    // Has to be read before takeCount, which takes the new data and may change the rank. Going
    // from -1 to 0 or more sets the flag, which stays until clearChangedValue.
    const bool wasUnranked = standing().activityRank == -1;
    takeCount(std::move(data));
    if (wasUnranked && standing().activityRank >= 0) firstInRank = true;
}

void TournamentActivity::takeOver(const ActivityBase& old) {
    ActivityBase::takeOver(old);
    // A new activity object starts with the flag down, so a first rank not yet celebrated has to
    // be carried across.
    if (const auto* before = dynamic_cast<const TournamentActivity*>(&old)) firstInRank = before->firstInRank;
}

// Points

const ActivityData& TournamentActivity::standing() const {
    // Built once and shared, so the returned reference stays valid, and callers need no null
    // check.
    static const ActivityData notJoined = [] {
        ActivityData record;
        record.activityRank = -1;
        return record;
    }();
    return activityData ? *activityData : notJoined;
}

void TournamentActivity::clearChangedValue() {
    ActivityBase::clearChangedValue();
    firstInRank = false;
}

// Sections

Shared<CollectItem> TournamentActivity::getCurrentSectionItem() const {
    return isOpen() ? sectionAt(standing().collectRewardIndex) : nullptr;
}

bool TournamentActivity::hasSectionReward() const {
    return getCurrentSectionItem() && standing().collectCount >= standing().collectMax;
}

void TournamentActivity::showRewardPopup(std::function<void(bool)> callback) {
    const auto bar = TopUIController::Current();
    showTournamentRewardPopup(std::move(callback), bar ? bar->getActivityEntrancePos(activityId) : Vec3(0));
}

void TournamentActivity::showTournamentRewardPopup(std::function<void(bool)> callback, Vec3 worldPos) {
    // Two cases answer at once without a popup: too few points is no error (false), a closed event
    // is one (true). Otherwise the popup gets the callback.
    if (standing().collectCount < standing().collectMax) return callback(false);
    if (!isOpen()) return callback(true);
    TournamentRewardController::createAndPopup(getViewPath("TournamentSectionRewardPopup"), *this,
                                               std::move(callback), worldPos);
}

Items TournamentActivity::getAllRewards() const {
    Items all = CountingActivity::getAllRewards();
    // An item shared by several ranks appears once for each of them, and the normal reward isn't
    // included.
    for (const Items& reward : _rankRewardList) all.insert(all.end(), reward.begin(), reward.end());
    return all;
}

// The end

// It outlasts a relogin, and a ranking that can't be had never keeps the player from the prize.
static Flow<> showTournamentEnd(ActivityRef<TournamentActivity> event) {
    if (event->standing().awardClaimStatus != 1) co_return;
    C2SGetActivityRank ask;
    ask.activityId = event.id();
    const auto answer = co_await request<S2CGetActivityRank>(ask, {.spinner = Spinner::AtOnce});
    if (!answer) co_await noticeRead(answer.errorText());
    co_await untilNothingIsOpen();
    // The event is tested again after each wait, as it may be gone by then. A failed answer skips
    // only the ranking; the prize below needs just the rank in the player's record.
    if (event && answer.succeeded())
        co_await closed(TournamentEndController::createAndPopup(answer->rankInfoList, *event.get()));
    co_await untilNothingIsOpen();
    // Ranks count from 0, so with 50 entries rank 49 still gets a prize screen; rank 50 and the
    // unranked -1 get the normal one.
    if (event && event->hasRankReward(event->standing().activityRank))
        co_await closed(TournamentFinalRewardController::createAndPopup(*event.get()));
    else if (event) co_await closed(TournamentCommonFinalNormalController::createAndPopup(*event.get()));
}

Flow<> TournamentActivity::onOver() { return showTournamentEnd(*this); }

Flow<Then> checkTournamentFinalReward(CheckRun&) {
    if (ActivityBase* event = ActivityManager::Instance().getFinalReawrdActivity()) co_await event->onOver();
    co_return Then::GoOn;
}
static const PopupCheck tournamentAtLogin{LoginCheck::TournamentFinalReward, checkTournamentFinalReward};

// Its views

Ref<ActivityEntranceBase> TournamentActivity::createEntrance(bool fromLogin) {
    return ActivityEntranceController::create<TournamentEntranceController>(*this, fromLogin);
}

void TournamentActivity::onEntranceClicked() { introduce<TournamentIntroduceController>(*this); }

void TournamentActivity::showDescription(Vec3 worldPos) const {
    TournamentCommonDesController::createAndPopup(*this, worldPos);
}

Ref<TournamentProgressController> TournamentActivity::createTournamentProgress(bool isBig) const {
    return openActivityScreen<TournamentProgressController>(
        getViewPath(isBig ? "TournamentProgress" : "TournamentProgressSmall"));
}
