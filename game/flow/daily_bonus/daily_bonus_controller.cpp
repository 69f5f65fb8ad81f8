/*
 * Fetches the calendar of daily rewards, shows it and claims from it. One tap can lead through two
 * claims: today's reward first, then, after a star has flown into the bar, a milestone that is
 * due. Both are gathered in `granted` before collect() is called. claimStatus guards this path:
 * the collect tap counts only in Idle and MilestoneWaits, and a claim without an answer returns to
 * one of these, so that the player can try again or leave. Each claim first gives expect() a way
 * to finish unseen, which is taken back when the answer arrives.
 */
#include "game/flow/daily_bonus/daily_bonus_controller.h"

#include <algorithm>

#include "engine/base/log.h"
#include "game/activities/activity_manager.h"
#include "game/analytics/item_change_reason.h"
#include "game/analytics/log_manager.h"
#include "game/content/audio_manager.h"
#include "game/core/game_util.h"
#include "game/core/saturate.h"
#include "game/core/server_clock.h"
#include "game/core/time_util.h"
#include "game/data/config_manager.h"
#include "game/data/profile_manager.h"
#include "game/flow/check_manager.h"
#include "game/flow/daily_bonus/daily_bonus_gift_box_pop_controller.h"
#include "game/flow/popup_turn.h"
#include "game/hud/effects/burst.h"
#include "game/hud/effects/flights.h"
#include "game/hud/widgets/countdown.h"
#include "game/net/messages/daily.h"
#include "game/net/request.h"
#include "game/ui/locale/locale_manager.h"
#include "game/ui/notice_controller.h"
#include "game/ui/ui_manager.h"

REGISTER_COMPONENT(DailyBonusController);

static C2SGetDailyBonus getDailyBonus() {
    C2SGetDailyBonus get;
    get.islandId = KProfileManager::Instance().IslandId();
    return get;
}

Flow<Then> checkDailyBonus(CheckRun&) {
    if (KProfileManager::Instance().IslandId() < ConfigManager::Instance().dailyBonusOpenIsland)
        co_return Then::GoOn;
    const auto answer =
        co_await request<S2CGetDailyBonus>(getDailyBonus(), {.spinner = Spinner::WhenSlow, .timeout = 5});
    // Waits after the request rather than before it, since something else may have opened in the
    // meantime. A failure is only logged, and the login's queue goes on.
    co_await untilNothingIsOpen();
    if (!answer.succeeded()) logError("[DailyBonusController] {}", answer.errorText());
    else if (answer->todayClaimed == 0) co_await closed(DailyBonusController::createAndPopup(*answer.reply));
    co_return Then::GoOn;
}
static const PopupCheck dailyBonusAtLogin{LoginCheck::DailyBonus, checkDailyBonus};

void DailyBonusController::createAndPopup() {
    const auto show = [](const Answer<S2CGetDailyBonus>& answer) {
        // Two quick calls send two requests; the second answer finds the calendar of the first and
        // is dropped. Unlike at login, a day that is already claimed is shown too.
        if (!answer.succeeded() || UIManager::Instance().ExistsUI<DailyBonusController>()) return;
        createAndPopup(*answer.reply, [] {
            if (CheckManager::InstanceExists()) CheckManager::Instance().battlePassShowValueChanged();
        });
    };
    request<S2CGetDailyBonus>(CheckManager::Instance(), getDailyBonus(), show,
                              {.spinner = Spinner::WhenSlow});
}

Ref<DailyBonusController> DailyBonusController::createAndPopup(const S2CGetDailyBonus& bonus,
                                                               Callback callback) {
    // The days 1 to 7 are used as indices further on without another check, so a reply with no
    // current day or with fewer than seven rewards is turned down here.
    if (bonus.dayCount < 1 || bonus.dailyBonusList.size() < MAX_DAY) return nullptr;
    const auto popup = UIManager::Instance().Open<DailyBonusController>(bonus);
    if (popup && callback) popup->onClosed.listen(nobody, std::move(callback));
    return popup;
}

void DailyBonusController::Open(const S2CGetDailyBonus& bonus) {
    ClaimPopup::Open(std::string(ItemChangeReason::DAILY));
    showDay(bonus);
    everySecond(*this, [this] { refreshExpire(); });
    after(*this, 1, [this] { clickFlag = true; });
}

void DailyBonusController::showDay(const S2CGetDailyBonus& bonus) {
    // A count beyond the week stays on the last day: 9 shows day 7. It must be at least 1, because
    // dayCount - 1 is used as an index.
    dayCount = std::min(bonus.dayCount, MAX_DAY);
    todayClaimed = bonus.todayClaimed == 1;
    shownDay = TimeUtil::getDayByTs(ServerClock::now());
    // The reply gives the time that is left, not a moment: at 1000 with 600 left, this is 1600.
    midnight = saturatedSum(ServerClock::now(), bonus.expireTime);
    showCalendar(bonus);
    track->show(bonus.accumulativeBonusDic, bonus.accumulativeDayCount, bonus.accumulativeClaimed);
}

void DailyBonusController::showCalendar(const S2CGetDailyBonus& bonus) {
    for (int day = 1; day <= MAX_DAY; ++day)
        itemPrefab[day - 1].setData(bonus.dailyBonusList[day - 1], day, dayCount, todayClaimed);
    lightImage->setActive(!todayClaimed);
    lightImage->setPosition(itemPrefab[dayCount - 1].object().position());
    lightImage->setScale(dayCount == MAX_DAY ? 1.1f : 0.8f);
    textLabel->setText(
        LocaleManager::L(todayClaimed ? EnumTextKey::dailybonus_tap_close : EnumTextKey::card_chest_tap1));
}

bool DailyBonusController::isOfToday() const {
    return shownDay == TimeUtil::getDayByTs(ServerClock::now());
}

void DailyBonusController::refreshExpire() {
    expireLabel->setText(
        LocaleManager::LFormat(EnumTextKey::dailybonus_expire_in, clockText(timeUntil(midnight))));
    // This runs every second, so without the check of turningPage a slow answer would bring a new
    // request each second. During a claim the page stays, as dayCount still points to the day
    // being claimed.
    if (!isOfToday() && claimStatus == ClaimStatus::Idle && !turningPage.isRunning())
        turningPage = run(*this, showNextDay());
}

// After midnight another reward is due than the one on show. Silence is asked again with the next second.
Flow<> DailyBonusController::showNextDay() {
    const auto answer = co_await request<S2CGetDailyBonus>(getDailyBonus(), {.spinner = Spinner::AtOnce});
    if (!answer) co_return;
    // The same conditions as in createAndPopup, which this reply doesn't pass through.
    if (!answer.succeeded() || answer->dayCount < 1 || answer->dailyBonusList.size() < MAX_DAY)
        co_return Close();
    showDay(*answer.reply);
}

void DailyBonusController::onClickCollect() {
    if (!clickFlag || isBusy()) return;
    // The order counts. A claimed day closes even after midnight, while an unclaimed one waits for
    // the page to turn. A claim made here doesn't set todayClaimed, so a tap in MilestoneWaits
    // gets past this line and asks for the milestone again.
    if (todayClaimed) Close();
    else if (claimStatus == ClaimStatus::Idle && !isOfToday()) return;
    else run(*this, claimStatus == ClaimStatus::Idle ? claimNormalReward() : claimAccumulativeReward());
}

void DailyBonusController::onClickTip() {
    if (!isBusy()) DailyBonusTipController::createAndPopup(tipButton->worldPosition() + Vec3(0, 0.35f, 0));
}

void DailyBonusController::onClickBox(std::size_t index) {
    if (!isBusy()) track->explainBox(index);
}

void DailyBonusController::onClickLeave() {
    // In Idle nothing has been granted and the popup can just close. In MilestoneWaits today's
    // reward is already in `granted` and still has to be collected.
    if (claimStatus == ClaimStatus::Idle) Close();
    else if (claimStatus == ClaimStatus::MilestoneWaits) showRewardAnim();
}

// Claiming

static int totalOf(const Items& items, ItemType type) {
    std::int64_t total = 0;
    for (const auto& item : items)
        if (item && item->itemType == type) total = saturatedSum(total, item->itemCount);
    return static_cast<int>(std::clamp<std::int64_t>(total, 0, INT32_MAX));
}

// For a player who leaves before there is an answer.
template <class Reply, class Ask>
static Flow<Claim> claimUnseen(Ask ask) {
    const auto answer = co_await request<Reply>(ask);
    if (answer.succeeded()) ActivityManager::Instance().updateActivitys(answer->activityList);
    co_return Claim::of(answer);
}

Flow<> DailyBonusController::claimNormalReward() {
    // Set before the request, so that a second tap finds isBusy() and can't claim twice.
    claimStatus = ClaimStatus::ClaimingToday;
    expect([] { return claimUnseen<S2CClaimDailyBonus>(C2SClaimDailyBonus()); });
    const auto answer = co_await request<S2CClaimDailyBonus>(C2SClaimDailyBonus());
    // A refusal is an answer too and goes to onClaimDailyBonus; only silence offers another try.
    if (answer) onClaimDailyBonus(*answer.reply);
    else co_await offerRetry(answer.errorText(), ClaimStatus::Idle);
}

Flow<> DailyBonusController::offerRetry(std::string text, ClaimStatus status) {
    // The status changes only after the notice has closed; until then the popup stays busy and
    // ignores taps.
    co_await closed(NoticeController::Show("", text));
    claimStatus = status;
    btnLeave->setActive(true);
}

void DailyBonusController::onClaimDailyBonus(const S2CClaimDailyBonus& reply) {
    // Comes before both ways out: with an answer here, the unseen claim has nothing left to do.
    expect({});
    if (!reply.Succeed()) {
        NoticeController::Show("", reply.showErrorMsg());
        return Close();
    }
    granted.items = reply.items;
    std::erase(granted.items, nullptr);
    granted.cardPackRewards = reply.cardPackRewards;
    holdPaid(granted);
    track->setDays(reply.accumulativeDayCount, reply.accumulativeClaimed);
    // Not awaited. The log below counts today's items alone, because a milestone joins `granted`
    // only after the waits of this animation.
    run(*this, showProgressAnim());
    if (!reply.activityList.empty()) ActivityManager::Instance().updateActivitys(reply.activityList);
    LogManager::Instance().logDailyBonus(dayCount, totalOf(granted.items, ItemType::Coin),
                                         totalOf(granted.items, ItemType::Spins));
}

// Keeps ClaimingToday until the bar is full and then passes straight on to the milestone, so no
// tap can come between the two.
Flow<> DailyBonusController::showProgressAnim() {
    DailyBonusItemController& today = itemPrefab[dayCount - 1];
    Object& star = markImage->object();
    const Vec3 from = today.markNode->worldPosition(), to = tipButton->worldPosition();

    playBurst("daily_bonus_boom", *effectNode, today.object().worldPosition());
    today.showClaimed();
    lightImage->setActive(false);
    star.setActive(true);
    star.setWorldPosition(from);
    star.setScale(2.0f);
    markImage->setAlpha(0);
    // Not awaited, so the star fades in while it shrinks from double size, both in 0.3 seconds.
    // The swelling and the flight below share their 1.5 seconds in the same way.
    fadeTo(*markImage, 1, 0.3);
    co_await scaleTo(star, 1, 0.3);
    AudioManager::Instance().playSound(AudioNames::DailyBonusStar);
    co_await seconds(0.15);

    punchScale(star, Vec3(2.5f, 2.5f, 1), 1.5).ease(Ease::InOutSine);
    co_await pathTo(star, Flights::bendSideways(from, to), 1.5).ease(Ease::InOutSine);
    star.setActive(false);
    playBurst("daily_bonus_item_boom", *effectNode, to);
    co_await seconds(0.25);
    co_await track->fillUp();
    co_await claimAccumulativeReward();
}

// Reached after the bar has filled, and again by a tap when the first try got no answer. With no
// milestone due it goes on to the rewards after a short pause.
Flow<> DailyBonusController::claimAccumulativeReward() {
    claimStatus = ClaimStatus::ClaimingMilestone;
    const std::optional<int> day = track->dueMilestone();
    if (!day) {
        co_await seconds(0.35);
        co_return showRewardAnim();
    }

    C2SClaimAccumulativeBonus claim;
    claim.bonusDay = *day;
    // Holds the claim by value, since it may be needed when this coroutine and its locals are
    // gone.
    expect([claim] { return claimUnseen<S2CClaimAccumulativeBonus>(claim); });
    const auto answer = co_await request<S2CClaimAccumulativeBonus>(claim, {.spinner = Spinner::WhenSlow});
    if (!answer) co_return co_await offerRetry(answer.errorText(), ClaimStatus::MilestoneWaits);
    expect({});
    if (answer.succeeded()) {
        Items items = answer->items;
        std::erase(items, nullptr);
        // The merge gets copies because `items` is still needed below, where the gift box shows
        // what the milestone alone has brought.
        granted.items = GameUtil::mergeItems(granted.items, Item::copyItems(items));
        for (const auto& setReward : answer->cardPackRewards) granted.cardPackRewards.push_back(setReward);
        holdPaid(granted);
        if (!answer->activityList.empty()) ActivityManager::Instance().updateActivitys(answer->activityList);
        co_await showGiftBoxAnim(answer->accumulativeClaimed, items);
    } else {
        // Today's reward is granted all the same.
        co_await closed(NoticeController::Show("", answer.errorText()));
    }
    showRewardAnim();
}

// The last box is an item that opens by itself when the rewards fly.
Flow<> DailyBonusController::showGiftBoxAnim(int claimedDay, Items items) {
    const std::size_t index = track->indexOf(claimedDay);
    // Taken before the box is ticked off and the calendar hidden; the gift box popup gets it as
    // its place.
    const Vec3 boxPlace = track->placeOfBox(index);
    co_await track->tickOff(index, *effectNode);
    // No gift popup for the last box: hasStepAside stays false, and present() hides the calendar
    // instead.
    if (index == DailyBonusTrack::mostBoxes - 1) co_return;
    FakeHide();
    co_await closed(DailyBonusGiftBoxPopController::createAndPopup(items, static_cast<int>(index), boxPlace));
    hasStepAside = true;
}

void DailyBonusController::showRewardAnim() {
    // Needed when the player comes from onClickLeave, where the status is still MilestoneWaits:
    // from here on, taps must not start another claim.
    claimStatus = ClaimStatus::ClaimingMilestone;
    collect();
}

Flow<> DailyBonusController::present(Items) {
    // After a gift box the calendar is already hidden, so this is done only when none was shown.
    if (!hasStepAside) FakeHide();
    co_return;
}
