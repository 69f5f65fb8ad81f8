#pragma once

#include "engine/motion/flow.h"
#include "engine/widgets/widgets.h"
#include "engine/world/timer.h"
#include "game/pets/merge/merge_manager.h"

// One piece on the merge board: its picture, the wait for its upgrade, and how it moves.
class WeaponItemController : public Component {
public:
    static constexpr double mergeSeconds = 1.1;  // from a drop until the new pieces stand

    void setEquipInfo(const EquipInfo& info, bool isFinish);  // `isFinish`: it changes in a flash
    const EquipInfo& equipInfo() const { return equipInfo_; }
    MergeManager::WaitBand cdStatus() const { return MergeManager::Instance().bandOf(equipInfo_); }
    void showHourGlassAnim();  // the server is asked

    // Where it rests
    void setPosition(Vec2 pos);
    void moveToPosition(Vec2 pos, double duration);

    // A merge
    void lift();
    void putDown();
    void showCanMergeAnim(Vec2 aim);  // leans that way, again and again
    void stopCanMergeAnim(bool force);
    void vanishInto(Vec2 aim);
    void showAppearAnim(bool isUpgraded);

    void destroyed() override;

private:
    void refreshIcon();
    void refreshTime();
    void showMergeEffect();

    // The tutorial points at the first two pieces that wait.
    void CheckGuideCountdown();
    Flow<> guideCountdown(bool explains);
    void pointAtFreeFinish();
    void CheckEndGuideCountdown();

    Field<Image> weaponIcon{this, "weaponIcon"};
    Field<Text> levelLabel{this, "levelLabel"};
    Field<Object> timeNode{this, "timeNode"};
    Field<Text> timeLabel{this, "timeLabel"};
    Field<Object> speedIcon{this, "speedIcon"};
    Field<Object> freeIcon{this, "freeIcon"};
    Field<Object> hourGlass{this, "hourGlass"};
    Field<Object> body{this, "body"};  // all that lifts

    EquipInfo equipInfo_;
    Vec2 tilePos{0};
    Timer timer;
    Tween moving;
    Routine guiding;
    std::string_view guidedStep;  // its name for the log, while the tutorial points here
};
