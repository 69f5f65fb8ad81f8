#pragma once

#include "engine/motion/flow.h"
#include "engine/world/timer.h"
#include "game/activities/activity_audio.h"
#include "game/activities/activity_manager.h"
#include "game/activities/save_dog/save_the_dog_activity.h"

class DrawnLine;
class LevelController;
class PlayUIController;

// Runs attempt after attempt at a level: the player draws one line, everything starts, and the dogs have to last
// until the countdown ends.
class PlayController : public Component {
public:
    bool init(SaveTheDogSceneController& controller, const SaveTheDogActivity& activity);  // false: no screen
    void startWithLevel(int level);
    void endGame();
    static void tellLevelIsBroken();

    void levelFailed();
    void levelComplete();
    void restartLevel(double delay);
    bool isLevelOver() const { return _levelOver; }  // won

    void onClickHome();
    void onClickAgain();
    void onClickTip();
    void onClickSkip();

    PlayUIController& getPlayUIController() const { return *_playUIController; }
    int playSound(std::string_view name, bool loop = false);  // -1 for one that it doesn't have

    void update(float seconds) override;
    void destroyed() override;

private:
    enum class LineState { Waiting, Drawing, Placed };

    void setGameEnvironment(bool playing);
    void countDown(float seconds);
    void waitForLine();
    bool touchBeginsLine() const;
    float ceiling() const;
    void draw();
    void startGame();
    void endLevel();
    void logEnd(const char* result) const;
    void stopBeeSound();
    void buy(int gems, std::string reason, std::function<void()> bought);
    static Flow<> costGem(Ref<PlayController> play, ActivityRef<SaveTheDogActivity> event, int gems,
                          std::string reason, std::function<void()> bought);

    Field<DrawnLine> drawnLine{this, "DrawnLine"};
    Field<Object> mapNode{this, "mapNode"};
    Fields<Object> edgeColliderList{this, "edgeColliderList"};  // right, left, top, bottom
    Fields<ActivityAudio> audioList{this, "audioList"};
    Setting<int> timeCountDown{this, "timeCountDown", 8};

    ActivityRef<SaveTheDogActivity> _activity;
    Ref<SaveTheDogSceneController> _controller;
    Ref<PlayUIController> _playUIController;
    Ref<LevelController> _levelController;
    int _level = 0;
    TableLevel _tableLevel;
    LineState _levelStatus = LineState::Waiting;
    float _time = 0;
    bool _levelStart = false;  // from the beginning of an attempt to its win, loss or end
    bool _isGameing = false;   // the countdown runs
    bool _levelOver = false;
    bool _restartFlag = false;
    bool _clickTips = false, _clickSkip = false;
    bool _netFlag = false;
    int _beeAudio = -1;
    Timer _next;  // the popup after a win, the next attempt after a loss
};
