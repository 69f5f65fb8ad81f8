/*
 * Drives attempts at a level from the first touch to the win or the loss. startWithLevel builds
 * the level and waits; each update then feeds the finger to the drawn line, and a line that holds
 * starts the pieces and the countdown. The attempt ends in levelComplete, levelFailed or endLevel,
 * all of which clear _levelStart, the flag on which drawing, countdown and purchases depend. _next
 * holds the one delayed step that may be pending, and endLevel cancels it.
 */
#include "game/activities/save_dog/level/play_controller.h"

#include "engine/app.h"
#include "engine/drawing/camera.h"
#include "engine/drawing/screen.h"
#include "engine/platform/input.h"
#include "game/activities/save_dog/level/drawn_line.h"
#include "game/activities/save_dog/level/level_controller.h"
#include "game/activities/save_dog/level/play_ui_controller.h"
#include "game/activities/save_dog/save_the_dog_scene_controller.h"
#include "game/activities/save_dog/screens/save_the_dog_popups.h"
#include "game/analytics/log_manager.h"
#include "game/content/audio_manager.h"
#include "game/core/device_helper.h"
#include "game/core/game_util.h"
#include "game/data/profile_manager.h"
#include "game/hud/effects/effect_manager.h"
#include "game/net/messages/items.h"
#include "game/net/net_error_code.h"
#include "game/net/request.h"
#include "game/store/shelves/small_stores.h"
#include "game/ui/locale/locale_manager.h"
#include "game/ui/notice_controller.h"
#include "game/ui/ui_manager.h"

REGISTER_COMPONENT(PlayController);

// World position of a screen point, or the origin while there is no main camera.
static Vec2 belowFinger(Vec2 screen) {
    return Camera::main() ? Vec2(Camera::main()->toWorld(screen)) : Vec2(0);
}

bool PlayController::init(SaveTheDogSceneController& controller, const SaveTheDogActivity& activity) {
    _controller = controller;
    _activity = activity;
    _playUIController = PlayUIController::createAndPop(*this, activity);
    Screen::fit(*this, [this] {
        // The UI size is in hundredths of a world unit, so 0.005 gives half of it in units. A UI
        // of 1080 by 1920 puts the sides at 5.4 and -5.4, the top at 9.6 and the bottom, two units
        // lower than the screen's edge, at -11.6.
        const Vec2 half = DeviceHelper::Instance().getUIScreenSize() * 0.005f;
        const Vec3 edges[] = {{half.x, 0, 0}, {-half.x, 0, 0}, {0, half.y, 0}, {0, -2 - half.y, 0}};
        for (std::size_t i = 0; i < std::size(edges); ++i) edgeColliderList[i].setPosition(edges[i]);
    });
    // On false the caller must not start a level: apart from destroyed, the methods use the screen
    // without checking it.
    return static_cast<bool>(_playUIController);
}

void PlayController::destroyed() {
    stopBeeSound();
    if (!_playUIController) return;
    if (EffectManager::InstanceExists()) EffectManager::Instance().enableScreenSwiper(true);
    _playUIController->Close();
}

// An attempt

void PlayController::startWithLevel(int level) {
    // Also cancels _next, so that a restart or win popup still pending can't break into the new
    // attempt.
    endLevel();
    _level = level;
    _levelOver = _restartFlag = false;
    setGameEnvironment(true);
    drawnLine->reset();
    _playUIController->showNewAttempt(level, timeCountDown);

    if (_activity) {
        _tableLevel = _activity->getTableLevel(level);
        _levelController = LevelController::loadLevelByLevelIndex(*_activity.get(), level, *mapNode);
    }
    if (!_levelController) {
        _controller->endGame();
        return tellLevelIsBroken();
    }
    // Set only once the level exists, because update goes on to use _levelController as soon as
    // this is true.
    _levelStart = true;
    _levelController->init(*this);
    _levelController->prepareForGame();
    waitForLine();
}

void PlayController::waitForLine() {
    _levelStatus = LineState::Waiting;
    // Passing _clickTips lets a hint already paid for come back after a touch that left no usable
    // line, since draw hides it at the first touch.
    const bool lineShows = _levelController->showLineToDraw(_clickTips);
    _playUIController->offerHelp(SaveTheDogActivity::getFailedNum(_level), lineShows);
}

void PlayController::tellLevelIsBroken() {
    NoticeController::Show("", LocaleManager::L("savethedog_no_level"));
}

// Whatever is set for playing has to be taken back on leaving, so both directions stay together
// here. The screen swiper runs the other way round: it is off during play.
void PlayController::setGameEnvironment(bool playing) {
    object().setActive(playing);
    _playUIController->object().setActive(playing);
    EffectManager::Instance().gemCustomNode = playing ? _playUIController->gemIcon.get() : nullptr;
    EffectManager::Instance().enableScreenSwiper(!playing);
    if (playing) App::setFrameRate(60);
    else GameUtil::setLowFrame();
}

// Without its event a level has no bees, and its win counts for nothing.
void PlayController::update(float seconds) {
    if (_levelStart && (!_activity || !_activity->isOpen())) {
        _controller->endGame();
        NoticeController::Show("",
                               NetErrorCode::getDescription(NetErrorCode::ActivityError::ACTIVITY_NOT_FOUND));
    }
    if (_levelStart && _isGameing) countDown(seconds);
    // Read again, because countDown may just have won or lost the attempt.
    if (_levelStart) draw();
}

bool PlayController::touchBeginsLine() const {
    if (!Input::pointerWentDown() || !UIManager::Instance().canTouchPanel()) return false;
    // A press on a help button must not begin a line: draw would switch both offers off before the
    // click arrives.
    const auto buysHelp = [](const Object* control) {
        return control->name().find("TipBtn") != std::string::npos ||
               control->name().find("SkipBtn") != std::string::npos;
    };
    return belowFinger(Input::pointerStart()).y < ceiling() &&
           std::ranges::none_of(Input::hits(Input::pointerStart()), buysHelp);
}

// The screen and the world have different scales on a tablet.
float PlayController::ceiling() const {
    return belowFinger(Canvas::worldToScreen(_playUIController->uiBottom->worldPosition())).y;
}

void PlayController::draw() {
    if (_levelStatus == LineState::Waiting && touchBeginsLine()) {
        _levelStatus = LineState::Drawing;
        _levelController->showTip(false);
        _playUIController->stopHint();
        _playUIController->stopSkip();
        // Begins at the point where the finger went down, not where it is by now, so a quick
        // stroke keeps its start.
        drawnLine->follow(belowFinger(Input::pointerStart()), ceiling(), _tableLevel.length);
    }
    // No else before this: the frame that begins the line also follows the finger, or ends the
    // line if the finger is already up.
    if (_levelStatus != LineState::Drawing) return;
    if (Input::pointerIsDown())
        drawnLine->follow(belowFinger(Input::pointer()), ceiling(), _tableLevel.length);
    else if (drawnLine->drop()) startGame();
    else waitForLine();
}

void PlayController::startGame() {
    _levelStatus = LineState::Placed;
    _levelController->startGame();
    _isGameing = true;
    _time = static_cast<float>(timeCountDown);
    _playUIController->showRunning(true);
    _beeAudio = playSound("apis", true);
}

void PlayController::countDown(float seconds) {
    _time -= seconds;
    _playUIController->showTime(_time, timeCountDown);
    // isEatBoneDone is asked only when the time is up, because a no loses the level on the spot.
    // levelFailed has then done its work and nothing is left to do here.
    if (_time > 0 || !_levelController->isEatBoneDone()) return;
    _isGameing = false;
    levelComplete();
    _playUIController->showRunning(false);
}

// Its end

void PlayController::levelComplete() {
    // Cleared first, so that a piece reporting a loss after the win is refused by levelFailed.
    // Skipping comes this way too, without a countdown having run.
    _levelStart = false;
    _levelOver = true;
    _playUIController->showResult(true);
    playSound("level_finish");
    stopBeeSound();
    _next = after(*this, 0.5, [this] {
        playSound("level_cheer");
        SaveTheDogWinController::createAndPopup(*_controller, _activity, _level);
    });
    SaveTheDogActivity::clearFailedLevel(_level);
    logEnd("WIN");
}

void PlayController::levelFailed() {
    // Only a running attempt can be lost, so a loss after a win, or a second one, changes nothing.
    if (!std::exchange(_levelStart, false)) return;
    _isGameing = false;
    // Keeps the home and again buttons without effect until startWithLevel clears it.
    _restartFlag = true;
    _playUIController->showResult(false);
    playSound("level_fail");
    SaveTheDogActivity::addFailedLevel(_level);
    // The level stays for 1.1 seconds, is then removed, and the next attempt begins 0.1 seconds
    // later.
    _next = after(*this, 1.1, [this] { restartLevel(0.1); });
}

void PlayController::restartLevel(double delay) {
    // Logged before endLevel, which clears the two help flags that the entry contains. The again
    // button comes here as well: it logs a loss but adds no failed attempt.
    logEnd("LOSE");
    endLevel();
    if (delay > 0) _next = after(*this, delay, [this] { startWithLevel(_level); });
    else startWithLevel(_level);
}

void PlayController::logEnd(const char* result) const {
    LogManager::Instance().logLevelEnd(_level, result, _clickTips, 0, _clickSkip);
}

void PlayController::endLevel() {
    _clickTips = _clickSkip = _isGameing = _levelStart = false;
    _next.cancel();
    stopBeeSound();
    _playUIController->stopHint();
    _playUIController->stopSkip();
    drawnLine->reset();
    if (!_levelController) return;
    // The hand belongs to the screen, so it has to be stopped while the level that moves it still
    // exists.
    _levelController->hideGuide();
    _levelController->object().destroy();
}

void PlayController::endGame() {
    endLevel();
    setGameEnvironment(false);
}

// The buttons. After a win they wait for its popup, after a loss for the next attempt.

void PlayController::onClickHome() {
    if (!_restartFlag && !_levelOver) _controller->endGame();
}

void PlayController::onClickAgain() {
    if (!_restartFlag && !_levelOver) restartLevel(0);
}

void PlayController::onClickTip() {
    if (!_activity) return;
    buy(_activity->getHintGem(), "dog_hint", [this] {
        _clickTips = true;
        _levelController->showTip(true);
        _playUIController->stopHint();
    });
}

void PlayController::onClickSkip() {
    if (!_activity) return;
    buy(_activity->getSkipGem(), "dog_skip", [this] {
        // Set before levelComplete, which logs it.
        _clickSkip = true;
        _playUIController->stopSkip();
        levelComplete();
    });
}

void PlayController::buy(int gems, std::string reason, std::function<void()> bought) {
    // One purchase at a time, and only during an attempt.
    if (_netFlag || !_levelStart) return;
    if (KProfileManager::Instance().Gems() < gems) {
        StoreGemController::createAndPopup();
        return;
    }
    // An earlier request for the same reason ran into a timeout. It is settled now: the gems are
    // taken from the profile and the help is given without a second request. A hint left open
    // doesn't pay for a skip, as the reasons differ.
    if (_activity->unansweredPurchases.erase(reason) > 0) {
        KProfileManager::Instance().CostGems(gems, reason);
        return bought();
    }
    _netFlag = true;
    // Run on the ActivityManager and given a Ref, because this component may be gone when the
    // answer comes.
    run(ActivityManager::Instance(), costGem(*this, _activity, gems, std::move(reason), std::move(bought)));
}

// Touches are locked meanwhile, so that what is bought goes to the attempt for which it was asked.
Flow<> PlayController::costGem(Ref<PlayController> play, ActivityRef<SaveTheDogActivity> event, int gems,
                               std::string reason, std::function<void()> bought) {
    const Hold lock = UIManager::Instance().LockTouches();
    C2SCostItem cost;
    cost.itemType = ItemType::Gem;
    cost.itemCount = gems;
    const auto answer = co_await request<S2CCostItem>(cost, {.spinner = Spinner::WhenSlow});
    // The profile is charged even if the game has been left meanwhile, so this stands before the
    // check of play.
    if (answer.succeeded()) KProfileManager::Instance().CostGems(gems, reason);
    else NoticeController::Show("", answer.errorText());
    // Only a timeout is remembered, as it leaves open whether the request was carried out.
    if (!answer && answer.reason == NetManager::TimeoutReason::Timeout && event)
        event->unansweredPurchases.insert(reason);
    // bought holds a bare pointer to the PlayController, so it must not run once that is gone.
    if (!play) co_return;
    play->_netFlag = false;
    if (answer.succeeded() && play->_levelStart) bought();
}

// Sounds

int PlayController::playSound(std::string_view name, bool loop) {
    const Ref<SoundClip> clip = ActivityAudio::find(audioList, name);
    return clip ? AudioManager::Instance().playEffectSound(clip, loop) : -1;
}

void PlayController::stopBeeSound() {
    // Taking the handle out lets the win, endLevel and destroyed all call this in turn; -1 means
    // that no sound runs.
    const int sound = std::exchange(_beeAudio, -1);
    if (sound >= 0 && AudioManager::InstanceExists()) AudioManager::Instance().stopAudio(sound);
}
