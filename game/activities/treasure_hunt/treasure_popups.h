#pragma once

#include "game/activities/token_wheel/token_wheel_reward_controller.h"
#include "game/activities/treasure_hunt/treasure_holders.h"
#include "game/ui/ui_tips_base.h"

class RewardItemBigController;
class TreasureHuntActivity;
class TreasureMainController;

// Presents the prize of a level, whose items then fly into the tomb's bag.
class TreasureSectionRewardPopController : public UIPopupBase {
public:
    static Ref<UIBase> createAndPopup(const std::string& path, const Items& items,
                                      TreasureMainController& controller);
    void Open(const Items& items, TreasureMainController& controller);

private:
    Flow<> present();
    void onClose();

    Ref<TreasureRewardPopHelper> view;
    Ref<TreasureMainController> _controller;
    std::vector<Ref<RewardItemBigController>> rewardList;
    bool _clickFlag = false;
};

// Lists the grand prize below its chest.
class TreasureTipController : public UITipsBase {
public:
    static void createAndPopup(const TreasureHuntActivity& activity, Vec3 position);
    void Open(const TreasureHuntActivity& activity, Vec3 position);
};

// The rules, with what brings symbols ranked by how many.
class TreasureIntroduceController : public UIPopupBase {
public:
    static void createAndPopup(const TreasureHuntActivity& activity);
    void Open(const TreasureHuntActivity& activity);
};

// The grand chest: a tap opens it, and what it holds flies into the bag. It credits nothing.
class TreasureFinalBoxController : public UIPopupBase {
public:
    static Ref<UIBase> createAndpopup(const std::string& path, Vec3 bag, const Items& items);
    void Open(const Items& items, Vec3 bag);

private:
    void OnClick();
    Flow<> DropAndOpen();
    Flow<> ShowItems();

    Field<Object> contentNode{this, "contentNode"}, tapText{this, "tapText"}, dropTo{this, "dropTo"};
    Field<Animator> chest{this, "chestNode"};
    Action click{this, "OnClick", [this] { OnClick(); }};

    Items _items;
    Vec3 _flyPos{0};
    bool opened = false;
};

// Claims the bag of the treasure hunt.
class TreasureHuntRewardController : public TokenWheelRewardController {
public:
    static void createAndPopup(int activityId, const Items& items, std::function<void()> callback,
                               std::string reason);

private:
    Ask claim() override {
        return [id = _activityId] { return claimBag(id); };
    }
    static Flow<Claim> claimBag(int activityId);
};
