#pragma once

#include "game/ui/ui_popup_base.h"
#include "game/ui/ui_tips_base.h"

// How the merge board works; all of it stands in the template.
class MergeInfoController : public UIPopupBase {
    Action closeButton{this, "onColse", [this] { Close(); }};
};

// What the weapon in use does, what the next level brings, and the levels reached so far.
class MergeTipController : public UITipsBase {
public:
    void Open(int weaponId, Vec3 below);

private:
    Field<Object> arrow{this, "arrow"};
    Field<Text> mergeLabel{this, "mergeLabel"};
    Field<Text> skillLabel{this, "skillLabel"};
    Field<Text> upgradeLabel{this, "upgradeLabel"};
    Field<Text> nextLevelLabel{this, "nextLevelLabel"};
    Fields<Image> weaponMarkList{this, "weaponMarkList"};
};
