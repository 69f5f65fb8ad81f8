#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/motion/flow.h"
#include "game/ui/ui_base.h"

enum class SceneType : std::int32_t;

// The popups that are due at a moment of the game come one at a time, in these orders. The queues know no
// feature: each registers its steps in a source file of its own. A step is a function that a patch script can reach:
// neither static nor in an unnamed namespace.
//
//   Flow<Then> checkCoupon(CheckRun&) {
//       if (CouponActivity* coupon = openCoupon()) co_await closed(coupon->openIntroducePopup());
//       co_return Then::GoOn;
//   }
//   static const PopupCheck couponAtLogin{LoginCheck::Coupon, checkCoupon};
//
// From `End` on stand a queue's end actions.

enum class LoginCheck {
    ReceiveReward,
    UpdateReward,
    CompensateReward,
    MigrationReward,
    BeginnerReward,
    BindFBReward,
    NewFriendJoinReward,
    LikeUsReward,
    WelcomeBackReward,
    SystemReward,
    CardPackCompleteReward,
    ActivityReward,
    TournamentFinalReward,
    BattlePassSafeBoxReward,
    DailyBonus,
    Coupon,
    NewIslandMessage,
    PetIslandMessage,
    SpecialOffer,
    FirstCharge,
    VoyageTreasure,
    MultiTiersPack,
    Jigsaw,
    GemStore,
    BoatRaceStart,
    BoatRaceReward,
    AchievementPack,
    FanpageReward,
    TokenWheelReward,
    TreasureReward,
    SeasonCardOpen,
    RandomBuildingItem,
    WorldCupMessage,
    CrossPromotion,
    VOTNormal,
    OldUserPetUnlock,
    OldUserCardForChestUnlock,
    OldUserEquipChestUpgrade,
    End,
    JoinActivityItems = End,
    Count
};

enum class AfterRaidCheck { ActivityValueChanged, PetDefense, LikeUs, RateUs, End, Count = End };

enum class NewIslandCheck {
    AutoSpinTip,
    IslandMasterReward,
    IslandRushReward,
    CardTip,
    MoreBetTip,
    MoreShieldTip,
    AchievementPack,
    ActivityValueChanged,
    PetUnlock,
    CardForChestUnlock,
    EquipChestUpgrade,
    End,
    GuideBet = End,
    Count
};

enum class LackSpinCheck {
    SetOrderContext,
    GuideToBuild,
    LogOutOfSpin,
    SpinBoomOrFirstPurchase,
    TriggerStore,
    BindFB,
    InviteFriend,
    SpinAd,
    End,
    ClearOrderContext = End,
    Count
};

enum class LackCoinCheck { SetOrderContext, CoinBoomStore, CoinAd, End, ClearOrderContext = End, Count };

enum class AfterGuideCheck { BeginnerReward, BindFBReward, FanpageReward, End, GuideSwipeUp = End, Count };

enum class ReturnCheck { VoyageTreasureReward, BattlePassInOtherScene, PetDefenseInSlot, End, Count = End };

enum class Then {
    GoOn,
    Finish,  // with the end actions
    Stop,    // without them
};

// What a run of a queue was started with, and what it has seen.
struct CheckRun {
    Ref<UIBase> over;             // the screen that has started it, by a tap or a voyage
    SceneType prevSceneType{};    // on a return
    std::int64_t buildPrice = 0;  // short of coins
    std::string orderScene;       // short of coins or spins: what a purchase reports
    std::string orderParam;
    bool hasShowSpecialOffer = false;  // at login
};

using CheckStep = Flow<Then> (*)(CheckRun& run);

// The steps of one queue; none where nobody has registered one.
struct CheckSteps {
    std::string_view name;
    std::size_t end;  // where the end actions begin
    std::vector<CheckStep> steps;

    // Of the queue that the value belongs to
    static CheckSteps &of(LoginCheck), &of(AfterRaidCheck), &of(NewIslandCheck), &of(LackSpinCheck),
        &of(LackCoinCheck), &of(AfterGuideCheck), &of(ReturnCheck);

    void add(std::size_t place, CheckStep step);  // a second one for a place ends the program
    static std::vector<std::string> missing();    // of all queues: "login 15"
};

struct PopupCheck {
    template <class Check>
    PopupCheck(Check place, CheckStep step) {
        CheckSteps::of(place).add(static_cast<std::size_t>(place), step);
    }
};

Later<bool> closed(const Ref<UIBase>& popup);  // at once, and false, for one that didn't open
