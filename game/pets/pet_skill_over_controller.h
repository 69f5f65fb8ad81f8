#pragma once

#include <cstdint>
#include <memory>

#include "engine/motion/flow.h"
#include "game/data/records/pet.h"
#include "game/ui/ui_popup_base.h"

class ExperienceBar;
class LevelUpShow;
class PetSkeletonItem;

// Tells what a pet's skill has just done, and replays what it has learnt from it, level by level.
class PetSkillOverController : public UIPopupBase {
public:
    // Wants the pet from before the skill, and brings its record to after it unless that has moved on already. Ends when
    // the popup has closed. The coins fly to `endPos`; for the turtle they are 1 when it has blocked just now, and 0 when
    // the player was away.
    static Flow<> createAndPopup(PetInfo before, std::int64_t coins, std::shared_ptr<PetSkillRet> skill,
                                 Vec3 endPos);

    using Stages = std::vector<PetInfo>;  // the pet before, at the start of each new level, and after
    static Stages stagesOf(PetInfo before, const PetSkillRet& skill);
    void Open(Stages stages, std::int64_t coins, Vec3 endPos);

private:
    Flow<> replay(Stages stages, Vec3 endPos);
    Flow<> showLevelUpAnim(PetInfo pet);
    Flow<> hide(bool coinsFly, Vec3 endPos);

    Field<Object> petNode{this, "petNode"};
    Field<Object> resultNode{this, "resultNode"};
    Field<Object> moneyNode{this, "moneyNode"};
    Field<Text> moneyLabel{this, "moneyLabel"};
    Field<Text> desLabel{this, "desLabel"};
    Field<ExperienceBar> levelNode{this, "levelNode"};
    Field<LevelUpShow> levelUp{this, "levelUp"};
    Field<Object> animLayer{this, "animLayer"};
    Setting<Ref<Template>> petLvUpEffectPrefab{this, "petLvUpEffectPrefab"};

    Ref<PetSkeletonItem> petSpinItem;
};
