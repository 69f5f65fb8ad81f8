#pragma once

#include <cstdint>
#include <memory>

#include "engine/motion/flow.h"

struct PetSkillRet;

// Tells what a pet has won in an attack or a raid, and what it has learnt.
class PetSkillOverController {
public:
    // Ends when the popup has closed. Its coins fly to `endPos`.
    static Flow<> createAndPopup(int petId, std::int64_t coins, std::shared_ptr<PetSkillRet> skill,
                                 Vec3 endPos);
};
