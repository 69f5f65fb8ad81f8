#pragma once

#include <functional>
#include <memory>

#include "engine/motion/flow.h"
#include "engine/widgets/widgets.h"
#include "game/ui/ui_base.h"

struct Reward;

// The chest for a finished island: it opens, shows what it holds and closes by itself. It credits nothing.
class LevelUpBoxController : public UIPanelBase {
public:
    static Ref<LevelUpBoxController> createLevelUpBoxController();

    void setIslandId(int islandId);  // shows the chest of that island
    void setNewIslandReward(std::shared_ptr<Reward> reward, std::function<void()> callback);  // opens it
    void Close() override;  // and calls back

private:
    Flow<> OpenChest(std::shared_ptr<Reward> reward);

    Field<Image> shade{this, "shade"};  // not before it opens: the flag is planted beside it
    Field<Object> otherContentNode{this, "otherContentNode"};
    Field<Object> box1{this, "box1"};
    Field<Object> box2{this, "box2"};
    Ref<Object> _currChest;
    std::function<void()> _closeCallback;
};
