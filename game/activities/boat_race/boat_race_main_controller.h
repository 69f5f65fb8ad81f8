#pragma once

#include "game/activities/activity_audio.h"
#include "game/activities/boat_race/boat_race_screens.h"
#include "game/hud/widgets/avatar_name_controller.h"

// One lane: who races there, and their boat as far along as their score is to the goal.
class BoatRacePlayer : public Component {
public:
    void initPlayerInfo(const std::string& playerName, int avatarId, const std::string& fbId);
    void setCourse(float startPos, float totalDistance);
    void setScore(int score, int goalScore, bool anim);
    int getScore() const { return _score; }

    Field<Object> shipNode{this, "shipNode"};

private:
    Field<AvatarNameController> avatar{this, "avatar"};
    Field<Text> scoreLabel{this, "scoreLabel"};
    float _startPos = 0, _totalDistance = 0;
    float _share = 0;  // of the course that lies behind the boat
    int _score = 0;
};

// The race from above. Its boats catch up with what has happened since the last visit, and it ends a race that is decided.
class BoatRaceMainController : public BoatRacePopup {
public:
    enum class Opening { Visit, AtTheStart, AfterItsTime };

    // Only one is open at a time.
    static void createAndPopup(const BoatRaceActivity& event, Opening opening, Callback callback);
    void Open(const BoatRaceActivity& event, Opening opening, Callback callback);

private:
    void fitCourse();
    void refreshUI();
    Flow<> catchUp(Opening opening);
    void refreshRank(bool now);
    void setRank(int place, int seat, bool finish, bool now);
    void showClaim(int place, bool now);
    void guide(bool atTheStart);

    void onClickRank(int place);
    void onClickBox(int place);
    void onClickClaim();
    void onClose();
    void endRace();
    void onRaceEnded();

    Field<Text> timeLabel{this, "timeLabel"}, contentLabel{this, "contentLabel"};
    Fields<BoatRacePlayer> playerList{this, "playerList"};                        // by seat
    Fields<Object> rankIconList{this, "rankIconList"}, boxList{this, "boxList"};  // by place
    Field<Object> claimNode{this, "claimNode"};
    Field<Image> claimRank{this, "claimRank"}, claimBox{this, "claimBox"};
    Field<Object> startNode{this, "startNode"}, terminalNode{this, "terminalNode"};
    Field<Object> infoNode{this, "infoNode"};
    Fields<ActivityAudio> audioList{this, "audioList"};
    Setting<float> itemHeight{this, "itemHeight", 146.0f};
    Setting<float> startPos{this, "startPos", 185.0f}, totalDistance{this, "totalDistance", 270.0f};

    Action clickClose{this, "onClose", [this] { onClose(); }};
    Action clickClaim{this, "onClickClaim", [this] { onClickClaim(); }};
    Action clickInfo{this, "onClickInfo", [this] {
                         if (_activity) BoatRaceInfoController::createAndPopup(*_activity.get(), {});
                     }};
    Action clickRank1{this, "onClickRank1", [this] { onClickRank(0); }};
    Action clickRank2{this, "onClickRank2", [this] { onClickRank(1); }};
    Action clickRank3{this, "onClickRank3", [this] { onClickRank(2); }};
    Action clickBox1{this, "onClickBox1", [this] { onClickBox(0); }};
    Action clickBox2{this, "onClickBox2", [this] { onClickBox(1); }};
    Action clickBox3{this, "onClickBox3", [this] { onClickBox(2); }};

    bool _clickFlag = false;  // the boats have caught up, and no end is under way
};
