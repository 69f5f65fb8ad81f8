#pragma once

#include <memory>

#include "game/island/island_manager_base.h"

struct TargetInfo;

// Another player's island. It stays hidden until its scene is entered.
class TargetIslandManagerBase : public IslandManagerBase {
public:
    bool initWithTarget(std::shared_ptr<TargetInfo> target, IslandLoaderBase& loader);
    virtual void OnShow() { object().setActive(true); }
    void Release() override;

    void created() override { object().setActive(false); }

protected:
    void InitIsland() override;  // to look at

    std::shared_ptr<TargetInfo> targetInfo;
};

class AttackIslandManager : public TargetIslandManagerBase {};
class RaidIslandManager : public TargetIslandManagerBase {};
class VisitIslandManager : public TargetIslandManagerBase {};
