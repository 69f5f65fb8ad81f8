#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <optional>
#include <string>

#include "engine/motion/flow.h"
#include "game/core/singleton.h"

struct PurchaseEventParam;
struct S2CGetDailyWheelConfig;

// The wheel of coins that the player may turn once a day: what its fields pay on this island, whether it is open,
// and its turns. Coins that no screen takes are credited here.
class DailyWheelManager : public Singleton<DailyWheelManager> {
public:
    static constexpr int gridCount = 8;
    enum class WheelType { Free = 1, Golden, Ad };
    struct Turn {
        int rewardIndex;  // from 1
        std::int64_t coins;
    };
    // Hears of the turn, or that there was none. True: it will credit the coins itself.
    using Receiver = std::function<bool(std::optional<Turn>)>;

    DailyWheelManager();
    void init(int islandId);  // asks for the fields of that island, once

    bool isUnlock() const;
    bool canShowEntrance() const;  // it is open, and the player hasn't been there yet
    void switchDailyWheel();       // to its scene, when it is open

    std::int64_t getGridCoins(int rewardIndex) const;
    int getGoldenBet() const { return buyBet; }
    const std::string& getProductId() const { return storeItem; }
    bool isFreeAvaliable() const { return timeUntilFree() <= 0; }
    std::int64_t timeUntilFree() const;  // in ms
    bool isShowGolden() const;           // while the free turn is waited for, until one is bought that day
    bool isReachBuyLimit() const;

    void runWheel(WheelType type, Receiver receiver);
    void purchaseForWheel(Receiver receiver);  // a purchase that fails isn't heard of

private:
    void onGetDailyWheelConfig(const S2CGetDailyWheelConfig& reply);
    void onGoToNextIsland();
    void onPurchaseSuccess(const PurchaseEventParam& purchase);
    Flow<> askForTurn(WheelType type, Receiver receiver);
    bool hasBoughtToday() const;

    bool isInit = false;
    int _islandId = 0;  // whose fields were asked for
    int openIsland = 0;
    int buyLimitDay = 0;
    int buyBet = 0;
    std::string storeItem;
    std::array<std::int64_t, gridCount> coinsList{};

    Routine turning;
    Receiver buyer;
    bool IsDailyWheelShowOnce = false;
};
