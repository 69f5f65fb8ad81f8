/*
 * Lays the server's grid values out over the twelve slots, prints what each gives at the bet and
 * turns the wheel to a result. init has to come first, as the other calls read the values and the
 * screen that it stores. A result of megaMove also raises a banner, which stays up after the flow
 * has ended until clearMegaMoveEffect() slides it away.
 */
#include "game/activities/road_race/screen/west_rush_wheel_controller.h"

#include <algorithm>
#include <cmath>

#include "game/activities/road_race/screen/west_rush_ui_controller.h"

REGISTER_COMPONENT(WestRushWheelController);

static constexpr float bannerRestY = -26.5f;

void WestRushWheelController::init(WestRushUIController& owner, const std::vector<std::int32_t>& gridValues) {
    // Entry n is the grid index shown in slot n, so slot 1 shows grids[4]. Each index from 0 to 11
    // occurs once, which is why twelve values are needed.
    constexpr std::array indexArray{0, 4, 3, 7, 5, 9, 6, 8, 1, 10, 2, 11};
    screen = owner;
    grids = gridValues;
    std::ranges::transform(indexArray, resultArr.begin(), [this](int index) { return grids[index]; });
}

void WestRushWheelController::refreshBet(int bet, bool anim) {
    for (std::size_t slot = 0; slot < resultArr.size(); ++slot)
        payoutLabels[slot].setText(std::to_string(std::int64_t{bet} * resultArr[slot]));
    bannerLabel->setText(payoutLabels[resultArr.size() - 1].text);
    if (!anim) return;
    // A slot spans 30 degrees. Starting from 24 keeps the sums positive for angles of either sign:
    // 90 degrees gives 21, and 19 to 23 modulo 12 are slots 7 to 11, two on either side of slot 9.
    const int underPointer = 24 - static_cast<int>(std::lrint(std::fmod(motion->Angle(), 360.0f) / 30));
    for (int slot = underPointer - 2; slot <= underPointer + 2; ++slot) betChangeEffects[slot % 12].play();
}

Flow<int> WestRushWheelController::onGetRewardIndex(int rewardIndex) {
    if (rewardIndex < 0 || rewardIndex >= std::ssize(grids)) co_return 0;
    const int moves = grids[rewardIndex];

    spinningEffect->setActive(true);
    co_await motion->SpinToReward(resultArr, moves);
    spinningEffect->setActive(false);

    if (moves == megaMove) co_await showMegaMoveEffect();
    co_return moves;
}

Flow<> WestRushWheelController::showMegaMoveEffect() {
    Object &banner = *bannerNode, &image = *megaMoveImage;
    killTweens(banner);
    banner.setPosition({0, bannerRestY, 0});
    banner.setActive(true);
    screen->playSound("westrush_grid_up");
    co_await moveYTo(banner, -5, 0.3).ease(Ease::Linear);
    co_await moveYTo(banner, 0, 0.1).ease(Ease::Linear);
    co_await seconds(0.25);

    image.setScale({0, 1, 1});
    image.setActive(true);
    betEffect->setActive(true);
    screen->playSound("westrush_bigwin");
    co_await scaleTo(image, {1.2f, 0.9f, 1}, 0.3);
    co_await scaleTo(image, {0.9f, 1.05f, 1}, 0.25);
    co_await scaleTo(image, 1, 0.2);
    co_await seconds(1.5);

    screen->playSound("westrush_charge");
    co_await seconds(0.5);
    co_await scaleTo(image, {1.2f, 0, 1}, 0.25);
    image.setActive(false);
}

void WestRushWheelController::clearMegaMoveEffect() {
    // betEffect stays on from the big win until here, so it tells whether there is a banner to
    // take down.
    if (!betEffect->isActive()) return;
    betEffect->setActive(false);
    moveYTo(*bannerNode, bannerRestY, 0.67).onDone([this] { bannerNode->setActive(false); });
}
