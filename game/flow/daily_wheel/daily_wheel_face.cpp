/*
 * Labels a wheel's fields and spins it by one shared table, so the pointer stops at the field that
 * shows the reward won.
 */
#include "game/flow/daily_wheel/daily_wheel_face.h"

#include <array>

#include "game/core/saturate.h"
#include "game/core/util.h"
#include "game/flow/daily_wheel/daily_wheel_manager.h"

REGISTER_COMPONENT(DailyWheelFace);

// The reward of each field: large and small ones take turns.
static constexpr std::array<int, DailyWheelManager::gridCount> resultArr{1, 7, 3, 5, 2, 8, 4, 6};

void DailyWheelFace::showCoins(int times) {
    for (std::size_t field = 0; field < resultArr.size(); ++field) {
        const std::int64_t coins = DailyWheelManager::Instance().getGridCoins(resultArr[field]);
        // Field 1 holds reward 7: if that pays 500, a factor of 10 writes 5000 there.
        coinList[field].setText(Util::formatNumber(saturatedProduct(coins, times)));
    }
}

Flow<> DailyWheelFace::spinTo(int rewardIndex) { return turntable->SpinToReward(resultArr, rewardIndex); }
