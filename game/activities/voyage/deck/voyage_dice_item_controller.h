#pragma once

#include "engine/motion/flow.h"
#include "engine/world/component.h"
#include "game/data/records/item.h"

class VoyageRewardItemController;
class VoyageTreasureActivity;
class VoyageUIController;
struct VoyageDiceItemHelper;

// One of the four cups on the table. It shows its candidate, hides for the whirl, and flies open when it is picked.
class VoyageDiceItemController : public Component {
public:
    void init(Shared<VoyageTreasureActivity> voyage, VoyageUIController& screen, int index);

    // A round begins with the first of these, or with the other two around the ship's move. The cup is hidden then.
    Flow<> startNewRound();
    Flow<> startNextRound();
    Flow<> continueNextRound();

    void showDice();
    bool isOpen() const { return _openStatus; }
    Flow<> openDiceCup(Shared<Item> item);  // until a prize has landed on the board
    void recoverLastStage();                // open on the clown, as before a new start

private:
    void setGolden();
    void setItem(const Shared<Item>& item, bool showAnim);
    void uncover(bool uncovered);
    Flow<> closeDiceCup();
    Flow<> diceCupDown();
    Tween slideTo(float height);
    void onRevive();

    float side() const { return _index == 3 ? -1 : 1; }  // to which it opens
    Vec3 openPosition() const { return {300 * side(), 300, 0}; }
    Vec3 openTilt() const { return {0, 0, -58.5f * side()}; }

    Shared<VoyageTreasureActivity> _activity;
    Ref<VoyageUIController> _controller;
    Ref<VoyageDiceItemHelper> view;
    Ref<VoyageRewardItemController> rewardItemController;
    int _index = 0;  // back, right, front, left
    bool _openStatus = false;
};
