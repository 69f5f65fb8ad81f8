#pragma once

#include "engine/widgets/widgets.h"

// The bar of the collect event beside the reels.
class KSlotActivityController : public Component {
public:
    Field<Image> rewardIcon{this, "rewardIcon"};
    Field<Image> rewardsBoomIcon{this, "rewardsBoomIcon"};
};
