#pragma once

#include "engine/motion/flow.h"
#include "game/pets/level_up_show.h"
#include "game/ui/ui_popup_base.h"

class MergeMainController;

// Presents a better weapon. The player's tap puts it to use, and it flies into the showcase of the board.
class MergeUseEquipController : public UIPopupBase {
public:
    void Open(int itemId, std::string equipType, int tile, MergeMainController& board);

private:
    Flow<> present();
    void onClickCollect();
    Flow<> use();
    Flow<> showRewardAnim();

    Field<LevelUpShow> levelUp{this, "levelUp"};
    Field<Object> rewardTransform{this, "rewardTransform"};
    Field<Image> weaponIcon{this, "weaponIcon"};
    Field<Group> effectLight{this, "effectLight"};
    Field<Object> tapLabel{this, "tapLabel"};
    Action tap{this, "onClickCollect", [this] { onClickCollect(); }};

    int _itemId = 0, _index = 0;
    std::string _equipType;
    Ref<MergeMainController> _controller;
    Vec3 starPos{0}, flyEndPos{0};
    bool clickFlag = false;  // it waits for the tap
};
