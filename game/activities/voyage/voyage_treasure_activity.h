#pragma once

#include "game/activities/activity_base.h"

// A voyage from stage to stage, with a prize or a loss at each.
class VoyageTreasureActivity : public ActivityBase {
public:
    // True when the player is on the way there: "VoyageOver" tells of their return.
    static bool enterVoygeTreasure(bool fromItem);
};
