#pragma once

#include "game/activities/activity_manager.h"
#include "game/rewards/popups/reward_grid_popup.h"
#include "game/ui/ui_tips_base.h"
#include "game/ui/view_holder.h"

class JigsawActivity;

struct PieceIntroduceHelper : ViewHolder {
    Field<Image> picture{this, "picture"};
    Fields<Image> pieceList{this, "pieceList"};
    Setting<bool> ownedShow{this, "ownedShow"};  // else they are covers, which go once their piece is owned
    Setting<float> effectScale{this, "effectScale"};
    Setting<Ref<SoundClip>> completeAudio{this, "completeAudio"};
    Field<Object> rewardNode{this, "rewardNode"}, infoNode{this, "infoNode"};
    Field<Object> taskLabel{this, "taskLabel"}, doneNode{this, "doneNode"};  // which follows the last picture
    OptionalField<Text> timeLabel{this, "timeLabel"};
    Event<> closeEvent{this, "onClose"}, infoEvent{this, "onInfo"};
};

struct PieceRewardPopHelper : ViewHolder {
    Event<> clickEvent{this, "onClick"};
};

struct PieceDesHelper : ViewHolder {
    Field<Object> activityNode{this, "activityNode"};
};

// The picture with the pieces that the player owns. A full one is celebrated and pays.
class PieceIntroduceController : public UIPopupBase {
public:
    void Open(const JigsawActivity& jigsaw, int openType);

private:
    Flow<> present(bool revealsNewPieces);
    void refreshReward();
    void showAllDone();
    Image* pieceAt(int index) const;
    Flow<> revealNewPieces();
    Flow<> celebrate();

    Ref<PieceIntroduceHelper> view;
    ActivityRef<JigsawActivity> activity;
};

// Claims the reward of a full picture.
class PieceRewardPopController : public RewardGridPopup {
public:
    void Open(const JigsawActivity& jigsaw);

private:
    Ask claim() override {
        return [event = activity, name = activityName] { return cliamReward(event, name); };
    }
    static Flow<Claim> cliamReward(ActivityRef<JigsawActivity> jigsaw, std::string name);

    ActivityRef<JigsawActivity> activity;
    std::string activityName;
};

// Shows the events that give pieces.
class PieceDesController : public UITipsBase {
public:
    void Open(Vec3 position, const JigsawActivity& jigsaw);
};
