/*
 * Shows the race with five lanes, lets the boats sail from the scores last seen to those of now,
 * and settles a race that is decided. Open places everything at the old scores through refreshUI,
 * then catchUp moves the boats and calls refreshRank again, so that prizes won in between slide
 * in. Each lane keeps its own score and share of the course, which both the ranking and a change
 * of layout read. Claiming and closing meet in endRace, after which the introduction may follow.
 */
#include "game/activities/boat_race/boat_race_main_controller.h"

#include <fmt/format.h>

#include "engine/drawing/screen.h"
#include "game/activities/activity_screens.h"
#include "game/activities/boat_race/boat_race_robot.h"
#include "game/analytics/log_manager.h"
#include "game/content/audio_manager.h"
#include "game/core/device_helper.h"
#include "game/core/util.h"
#include "game/data/avatar_and_name_helper.h"
#include "game/data/profile_manager.h"
#include "game/flow/popup_turn.h"
#include "game/hud/effects/effect_manager.h"
#include "game/rewards/tips/reward_tip_controller.h"
#include "game/ui/guide/guide_util.h"
#include "game/ui/guide/ui_guider.h"
#include "game/ui/locale/locale_manager.h"

REGISTER_COMPONENT(BoatRacePlayer);
REGISTER_COMPONENT(BoatRaceMainController);

static void setX(Object& node, float x) { node.setPosition({x, node.position().y, 0}); }

// A lane

void BoatRacePlayer::initPlayerInfo(const std::string& playerName, int avatarId, const std::string& fbId) {
    avatar->Init(fbId, avatarId, playerName);
}

void BoatRacePlayer::setCourse(float startPos, float totalDistance) {
    _startPos = startPos;
    _totalDistance = totalDistance;
    // A move still under way aims at the old course and would pull the boat off its new position.
    // The stored share puts it back in proportion.
    killTweens(*shipNode);
    setX(*shipNode, _startPos + _share * _totalDistance);
}

void BoatRacePlayer::setScore(int score, int goalScore, bool anim) {
    // A goal of 0 leaves the boat at the start, and the clamp keeps it from sailing beyond the
    // finish.
    _share = goalScore > 0 ? std::clamp(static_cast<float>(score) / goalScore, 0.0f, 1.0f) : 0;
    const float x = _startPos + _share * _totalDistance;
    const int lastScore = std::exchange(_score, score);
    if (!anim) {
        scoreLabel->setText(std::to_string(score));
        return setX(*shipNode, x);
    }
    if (score == lastScore) return;
    moveXTo(*shipNode, x, 0.7);
    // The label advances in tenths of the goal and never drops below where it began. With a goal
    // of 1000, going from 250 to 480 shows 250, 300, 400 and, when the count is done, exactly 480.
    countTo(*this, lastScore, score, 0.65, [this, lastScore, tenth = goalScore / 10](std::int64_t count) {
        const std::int64_t shown = tenth > 0 ? count / tenth * tenth : 0;
        scoreLabel->setText(std::to_string(std::max<std::int64_t>(shown, lastScore)));
    }).onDone([this, score] { scoreLabel->setText(std::to_string(score)); });
}

// The screen

void BoatRaceMainController::createAndPopup(const BoatRaceActivity& event, Opening opening,
                                            Callback callback) {
    if (const auto open = UIManager::Instance().FindUI<BoatRaceMainController>(true);
        open && !open->IsClosing()) {
        // The open screen stays as it is and the new caller is told when it closes, so a flow
        // waiting for the callback goes on.
        if (callback) open->onClosed.listen(nobody, std::move(callback));
        return;
    }
    // The callback is passed as a copy because it is needed once more: if the screen can't be
    // opened, it is called here, or the waiting flow would never continue.
    if (!openActivityScreen<BoatRaceMainController>(event.getViewPath("RacePopup"), event, opening,
                                                    callback) &&
        callback)
        callback();
}

void BoatRaceMainController::Open(const BoatRaceActivity& event, Opening opening, Callback callback) {
    logicCanCloseFlag = false;
    begin(event, std::move(callback));
    if (!_activity) return delayClose();
    // The course has to be laid out before refreshUI places the boats on it.
    Screen::fit(*this, [this] { fitCourse(); });
    refreshUI();
    run(*this, catchUp(opening));
    // With the next frame: first this screen comes to the front.
    after(*this, 0,
          [this, opening] { openInTurn(*this, [this, opening] { guide(opening == Opening::AtTheStart); }); });
    LogManager::Instance().logActivityShow(event.getActivityName());
}

// A tablet draws it all smaller, which leaves room for a longer course.
void BoatRaceMainController::fitCourse() {
    // On a tablet the start moves from -320 to -415.5 and the finish as far the other way, so the
    // course grows by 191.
    const float more = DeviceHelper::Instance().IsPad() ? 95.5f : 0;  // at each end
    setX(*startNode, -320 - more);
    setX(*terminalNode, 320 + more);
    for (const auto& player : playerList) player->setCourse(startPos, totalDistance + 2 * more);
}

void BoatRaceMainController::refreshUI() {
    const int goal = _activity->getGoalScore();
    contentLabel->setText(LocaleManager::LFormat(EnumTextKey::boatrace_goal, Util::toThreeParts(goal)));
    if (_activity) showTimeLeft(*timeLabel, *_activity.get());

    const AvatarAndNameHelper& self = AvatarAndNameHelper::Instance();
    playerList[0].initPlayerInfo(self.GetSelfName(), self.GetAvatarId(),
                                 KProfileManager::Instance().Profile()->fbId);
    playerList[0].setScore(_activity->getLastShowScore(), goal, false);
    for (const auto& robot : _activity->getRobotList()) {
        playerList[robot->seat].initPlayerInfo(robot->name, robot->avatarId, robot->fbId);
        playerList[robot->seat].setScore(robot->showScore, goal, false);
    }
    // The lanes still hold the old scores here, so this shows the prizes the player has already
    // seen, without any movement.
    refreshRank(false);
    // Only after the lanes have been filled, since it overwrites the scores they were filled from.
    _activity->updateLastShowScore();
}

Flow<> BoatRaceMainController::catchUp(Opening opening) {
    co_await seconds(0.3);
    if (!_activity) co_return Close();
    const int goal = _activity->getGoalScore(), score = _activity->getPlayerScore();
    // Compared before the lane is given the new score, as that would make the two equal.
    const bool hasScored = playerList[0].getScore() != score;
    playerList[0].setScore(score, goal, true);
    for (const auto& robot : _activity->getRobotList()) {
        // When the player never scored, the robots may not have moved, so a race shown after its
        // time gets random results for them. The robots are shared with the event, so the ranking
        // below sees these scores as well.
        if (opening == Opening::AfterItsTime && score == 0) robot->score = BoatRaceRobot::randomScore(goal);
        playerList[robot->seat].setScore(robot->score, goal, true);
    }
    // Buttons are held back while the player's own boat moves, so that a tap can't claim or close
    // before the result is visible.
    _clickFlag = !hasScored;
    co_await seconds(0.7);
    // The race can end or the event disappear during the wait, and then there are no standings
    // left to show.
    if (_activity && _activity->isRacing()) refreshRank(true);
    if (hasScored) _clickFlag = true;
}

// The standings. With `now` what is new slides in.

void BoatRaceMainController::refreshRank(bool now) {
    constexpr int prizePlaces = BoatRaceActivity::prizePlaces;
    const int goal = _activity->getGoalScore();
    const std::vector<int> seats = _activity->getSortPlayerSeat();
    // Puts markers on the three leading lanes. A place whose box is out already belongs to a boat
    // that has finished and is left alone.
    for (int place = 0; place < std::min<int>(prizePlaces, seats.size()); ++place)
        if (!boxList[place].isActive()) setRank(place, seats[place], false, now);

    const auto hasPrize = [&](int seat, int rank) {
        // Goes by the score the lane shows, not the one in the race. A prize won since the last
        // visit therefore appears only when catchUp has moved the lane on.
        return playerList[seat].getScore() >= goal && rank >= 0 && rank < prizePlaces;
    };
    for (const auto& robot : _activity->getRobotList())
        if (hasPrize(robot->seat, robot->rank)) setRank(robot->rank, robot->seat, true, now);
    if (hasPrize(0, _activity->getPlayerRank())) showClaim(_activity->getPlayerRank(), now);
}

void BoatRaceMainController::setRank(int place, int seat, bool finish, bool now) {
    Object &marker = rankIconList[place], &box = boxList[place];
    // Seat 0 lies two lane heights above the middle, seat 2 in the middle and seat 4 two below.
    for (Object* node : {&marker, &box}) node->setPosition({node->position().x, itemHeight * (2 - seat), 0});
    // Has to look at the box before it is switched on below. A box that is already out doesn't
    // slide in again at the next refresh.
    if (finish && now && !box.isActive()) {
        setX(box, 115);
        moveXTo(box, -101, 0.3);
    }
    marker.setActive(!finish);
    box.setActive(finish);
    playerList[seat].shipNode->setActive(!finish);
}

void BoatRaceMainController::showClaim(int place, bool now) {
    rankIconList[place].setActive(false);
    playerList[0].shipNode->setActive(false);
    // Refreshing may come here repeatedly; the claim panel, its slide and the fanfare are started
    // only once.
    if (claimNode->isActive()) return;
    claimNode->setActive(true);
    claimRank->setSprite(_activity->getSpriteByName(fmt::format("boat_race_{}", place + 1)));
    claimBox->setSprite(_activity->getSpriteByName(fmt::format("boat_race_box{}", place + 1)));
    if (now) {
        setX(*claimNode, 160);
        moveXTo(*claimNode, -134, 0.3);
    }
    // Starts just after the slide of 0.3 seconds. A missing sound or ribbon is left out without
    // disturbing the rest.
    after(*this, 0.4, [this] {
        if (const auto fanfare = ActivityAudio::find(audioList, "boat_race_win"))
            AudioManager::Instance().playSound(fanfare);
        Object* ribbon = EffectManager::Instance().getEffectObject("Effect/Prefab/WinRibbon", &*claimNode);
        if (!ribbon) return;
        ribbon->setPosition({70, 0, 0});
        ribbon->setScale(1.2f);
        ribbon->destroyAfter(1);
    });
}

// The first visit points at the rules; a new race then shows what the winner gets.
void BoatRaceMainController::guide(bool atTheStart) {
    // The callbacks below can run after the screen has closed, so they hold this reference and
    // check it first.
    const Ref<BoatRaceMainController> screen = *this;
    const auto showFirstPrize = [screen, atTheStart] {
        if (screen && atTheStart) screen->onClickRank(0);
    };
    if (GuideUtil::IsGuideFinished(GuideStep::BoatRaceStart)) return showFirstPrize();
    UIGuider::Instance().GuideCircle(
        *infoNode, {.pointer = GuidePointer::Hand}, [event = _activity, showFirstPrize] {
            UIGuider::Instance().Hide();
            // Recorded only when the highlighted button is used; a guide that was left earlier
            // comes up again on the next visit.
            GuideUtil::SetGuideFinished(GuideStep::BoatRaceStart);
            if (event) BoatRaceInfoController::createAndPopup(*event.get(), showFirstPrize);
        });
}

// Buttons

void BoatRaceMainController::onClickRank(int place) {
    if (!_activity) return;
    openActivityScreen<BoatRaceRankRewardTipController>(_activity->getViewPath("RankRewardTip"),
                                                        _activity->getRankReward(place),
                                                        rankIconList[place].worldPosition(), place + 1);
}

void BoatRaceMainController::onClickBox(int place) {
    if (_activity)
        RewardTipController::createAndPopup(_activity->getRankReward(place), boxList[place].worldPosition(),
                                            0.5f);
}

void BoatRaceMainController::onClickClaim() {
    if (!_clickFlag) return;
    if (!_activity) return Close();
    // A finished boat outside the first three places has nothing to claim, so the button does
    // nothing for it.
    if (_activity->getPlayerScore() >= _activity->getGoalScore() &&
        _activity->getPlayerRank() < BoatRaceActivity::prizePlaces)
        endRace();
}

// By the status of this moment: the time may have run out while the player watched.
void BoatRaceMainController::onClose() {
    if (!_clickFlag) return;
    // Covers both PrizesTaken and TimeOver. A race that is won merely closes, without ending, so
    // the prize can still be claimed on a later visit.
    if (_activity && _activity->getRaceEndStatus() >= BoatRaceActivity::EndStatus::PrizesTaken) endRace();
    else Close();
}

void BoatRaceMainController::endRace() {
    // Blocks a second request while the first is on its way. It isn't set back, because the answer
    // closes the screen.
    _clickFlag = false;
    _activity->endRace([screen = Ref<BoatRaceMainController>(*this)] {
        if (screen) screen->onRaceEnded();
    });
}

void BoatRaceMainController::onRaceEnded() {
    Close();
    if (_activity && _activity->isOpen())
        BoatRaceIntroduceController::createAndPopup(*_activity.get(), handOnCallback());
}
