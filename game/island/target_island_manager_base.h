#pragma once

#include <memory>

#include "game/island/island_manager_base.h"

class UIBase;
enum class IslandMode;
struct TargetInfo;

// Another player's island. It stays hidden until its scene is entered.
class TargetIslandManagerBase : public IslandManagerBase {
public:
    bool initWithTarget(std::shared_ptr<TargetInfo> target, IslandLoaderBase& loader);
    virtual void OnShow() { object().setActive(true); }
    void Release() override;

    void created() override { object().setActive(false); }

protected:
    void PrepareIsland(IslandMode mode);  // its buildings, with no target or hole showing
    void ShowDusk();
    void Leave();  // back to where the player came from; once

    std::shared_ptr<TargetInfo> targetInfo;
    std::shared_ptr<TargetInfo> originTargetInfo;  // with which the mode was entered
    Ref<UIBase> modePanel;                         // closes with the mode

private:
    bool left = false;
};
