#pragma once

#include "engine/motion/flow.h"
#include "game/data/on_the_way.h"
#include "game/island/result/loot.h"
#include "game/island/target_island_manager_base.h"

class RaidAnimManager;
class RaidController;
class RaidPanelController;
struct S2CRaid;

// The raid: the server says at once what the holes hold and all of it is credited; the digging only shows it.
class RaidIslandManager : public TargetIslandManagerBase {
public:
    bool Init(IslandLoaderBase& islandLoader) override;  // asks already, while the slot still shows
    void OnShow() override;
    void OnRaid(int holeNumber);

private:
    void InitIsland() override;
    void PointAtHole();

    Flow<> RequestRaidRewards();
    void Book(const S2CRaid& reply);
    std::int64_t CoinsOfAll() const;
    Loot lootOfHole(std::size_t turn) const;
    std::size_t playerHoles() const;
    RaidController* firstHoleLeft() const;

    Flow<> Dig(RaidController& hole);
    Flow<> Reveal(std::shared_ptr<Item> item, Loot loot, Vec3 hole);
    Flow<> EndRaid();
    Flow<> LetPetDig();
    void OnExit();

    Ref<RaidPanelController> raidPanel;
    Ref<RaidAnimManager> raidAnimManager;
    std::shared_ptr<S2CRaid> rewards;  // none until the server has answered
    OnTheWay chests;  // whose cards bring stars when they open
    Later<bool> entered;
    std::size_t raidedCnt = 0,
                finishedCnt = 0;  // holes that are dug, and those that have shown what they held
    bool isRaiding = false;
    bool guiding = false;
};
