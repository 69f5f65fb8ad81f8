/*
 * Keeps the tutorial's steps in one macro list, from which both the enum here and the name table
 * in guide_util.cpp are made. Whoever expands GUIDE_STEPS defines STEP first and undefines it
 * afterwards. The names become storage keys, so renaming a step loses track of what players have
 * finished, while the numbers decide by comparison which steps belong to the first island.
 */
#pragma once

#include <string>

// The steps of the tutorial. Those from 10 to 99 belong to the first island.
// clang-format off
#define GUIDE_STEPS(STEP)                                                                                    \
    STEP(IslandShop, 10) STEP(FirstBuilding, 11) STEP(AvatarAndName, 12) STEP(Star, 13) STEP(Swipe, 14)      \
    STEP(Spin, 15) STEP(SpinResultAttack, 16) STEP(Attack, 17) STEP(SpinResultShield, 18) STEP(Attack2, 19)  \
    STEP(SpinResultRaid, 20) STEP(Raid, 21) STEP(RaidCoinKing, 22) STEP(SwipeToIsland, 23)                   \
    STEP(NewbieEnd, 100) STEP(ChangeBet, 101)                                                                \
    STEP(EquipEntry, 201) STEP(EquipMerge, 202) STEP(EquipCountdown, 203) STEP(EquipNew, 204)                \
    STEP(EquipMerge5, 205) STEP(EquipCountdown2, 206) STEP(EquipGoBack, 207)                                 \
    STEP(PetUnlockPop, 301) STEP(PetClickEntrance, 302) STEP(PetClickEgg, 303) STEP(PetClickFood, 304)       \
    STEP(PetShowTip, 305) STEP(PetClickExp, 306) STEP(PetShowLevelUp, 307) STEP(PetClickInfo, 308)           \
    STEP(QuickBuild, 401)                                                                                    \
    STEP(CardForChestUnlock, 501) STEP(CardForChestEntrance, 502)                                            \
    STEP(ZezizoMission, 601) STEP(ZezizoReward, 602) STEP(ZezizoInfo, 603)                                   \
    STEP(VoyageStart, 701) STEP(VoyageGemStart, 801) STEP(WorldCupStart, 901)                                \
    STEP(TargetShootingStart, 1001) STEP(SaveTheDogStart, 1101) STEP(EggRaidStart, 1201)                     \
    STEP(BoatRaceStart, 1301) STEP(WestRushStart, 1401) STEP(TreasureHuntStart, 1501)                        \
    STEP(EquipCollectNew, 2041) STEP(EquipCollectNew2, 2061) STEP(Invalid, -1)
// clang-format on

enum class GuideStep {
// STEP(Spin, 15) becomes `Spin = 15,`. A new step needs only its entry in the list.
#define STEP(name, value) name = value,
    GUIDE_STEPS(STEP)
#undef STEP
};

// The rows of the tutorial's dialogs, in the table guide_dialog_LANGUAGE.
enum class GuideDialogId {
    // The number is handed to the table lookup as it is, so it must match a row there; 3 and 10
    // have no name here. It is unrelated to GuideStep: Spin is 5 here and 15 there, so one can't
    // be cast to the other.
    Welcome = 1,
    Star = 2,
    Swipe = 4,
    Spin = 5,
    SpinResultAttack = 6,
    SpinResultShield = 7,
    SpinResultRaid = 8,
    RaidCoinKing = 9,
    SwipeToIsland = 11,
    EquipGetChest = 12,
    EquipEntry = 13,
    EquipMerge = 14,
    EquipCountdown = 15,
    EquipNew = 16,
    EquipMerge5 = 17,
    EquipGoBack = 18,
};
