#include "game/pets/pet_skill_over_controller.h"

#include "game/core/not_built.h"

Flow<> PetSkillOverController::createAndPopup(int, std::int64_t, std::shared_ptr<PetSkillRet>, Vec3) {
    notBuilt(Feature::Pets);
    co_return;
}
