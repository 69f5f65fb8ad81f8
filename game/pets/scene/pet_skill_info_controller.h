#pragma once

#include "engine/widgets/widgets.h"
#include "game/ui/ui_tips_base.h"

// What food and experience do for a pet, how strong its skill is, and what its next level brings.
class PetSkillInfoController : public UITipsBase {
public:
    void Open(int petId, Vec3 above);

private:
    Field<Object> arrow{this, "arrow"};
    Field<Text> activeLabel{this, "activeLabel"};
    Field<Text> upgradeLabel{this, "upgradeLabel"};
    Field<Text> skillLabel{this, "skillLabel"};
    Field<Text> nextLevelLabel{this, "nextLevelLabel"};
    Field<Image> skillIcon{this, "skillIcon"};
};
