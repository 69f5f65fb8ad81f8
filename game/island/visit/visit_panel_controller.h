#pragma once

#include "game/island/result/target_head.h"
#include "game/ui/ui_base.h"

struct TargetInfo;

// Over a visit: whose island it is, their coins, their cannon and shovel, and their pets.
class VisitPanelController : public UIPanelBase {
public:
    void Open(const TargetInfo& target);

private:
    void ShowPet(int slot, int level);

    Field<TargetHead> head{this, "TargetHead"};
    Field<Text> coinText{this, "coinText"};
    Field<Image> cannonImage{this, "cannonImage"};
    Field<Image> shovelImage{this, "shovelImage"};
    Fields<Object> petNodeList{this, "petNodeList"};
    Fields<Text> petLvLabelList{this, "petLvLabelList"};
    Action closeTap{this, "onClickClose", [this] { Close(); }};
};
