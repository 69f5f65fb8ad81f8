#pragma once

#include <array>

#include "engine/widgets/animator.h"
#include "engine/widgets/widgets.h"
#include "game/ui/wheel/wheel_motion.h"

class WestRushUIController;

// The wagon wheel of the road race: twelve slots, clockwise, each with the steps that it gives at the player's bet.
class WestRushWheelController : public Component {
public:
    static constexpr int megaMove = 50;

    void init(WestRushUIController& owner, const std::vector<std::int32_t>& gridValues);  // twelve of them
    void refreshBet(int bet, bool anim);

    // Turns to the server's result and answers its value: 0, at once, for an index that it doesn't have.
    Flow<int> onGetRewardIndex(int rewardIndex);
    void clearMegaMoveEffect();

private:
    Flow<> showMegaMoveEffect();

    Field<WheelMotion> motion{this, "turningNode"};
    Fields<Text> payoutLabels{this, "payoutLabel"};
    Fields<Particles> betChangeEffects{this, "betChangeEffect"};
    Field<Object> spinningEffect{this, "spinningEffect"};
    Field<Object> megaMoveImage{this, "megaMoveImage"};
    Field<Object> bannerNode{this, "bannerNode"};
    Field<Text> bannerLabel{this, "bannerLabel"};
    Field<Object> betEffect{this, "betEffect"};

    Ref<WestRushUIController> screen;
    std::vector<std::int32_t> grids;
    std::array<int, 12> resultArr{};  // by slot
};
