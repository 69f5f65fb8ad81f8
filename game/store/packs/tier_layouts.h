#pragma once

#include "game/store/packs/tier_popup.h"

// A list of planks, as many in view as fit, which moves up as the tiers are done.
class MultiTiersPackIntroduceController : public TierPopup {
    void placeCells() override;
    Flow<> scrollToCurrent() override;
    Vec2 piecePos(int index) override;

    int planksInView() const;
    int firstInView() const;
    Vec3 getTiersPos(int placeInView) const;
};

// Blocks along a winding path, six in view, with an arrow from each to the next.
class MultiBlocksPackIntroduceController : public TierPopup {
    void placeCells() override;
    Flow<> scrollToCurrent() override;
    Vec2 piecePos(int index) override;

    int firstInView() const;
    Vec3 getBlockPos(int placeInView, Vec2 spacing = {20, 15}) const;
    void setArrowDirection(int index);

    int mainPosIndex = 0;
};

// A paid pack, and below it the free one that it unlocks.
class OnePlusOnePackIntroduceController : public TierPopup {
    void placeCells() override;
    bool entersVoyage() const override { return false; }
};

// Packs of which the player gets one: the first tap selects, the second buys, a tap elsewhere lets go.
class PickOnePackIntroduceController : public TierPopup {
public:
    void lateUpdate(float seconds) override;

private:
    void placeCells() override;
    void onClickBuy(int index) override;
    Flow<> comeBack(Items items, int boughtIndex) override;
    bool entersVoyage() const override { return false; }
    void select(int index);

    Field<Object> animNode{this, "animNode"};  // the hand

    int selectIndex = -1;
    bool _clickButton = false;  // the selecting tap is this frame's
};
