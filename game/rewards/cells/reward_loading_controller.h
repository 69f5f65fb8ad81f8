#pragma once

#include "engine/widgets/widgets.h"
#include "game/rewards/cells/creeping_progress.h"

// The ring with a percentage that lies over an icon while its pictures are downloaded.
class RewardLoadingController : public Component {
public:
    static RewardLoadingController& createRewardLoading(Object& parent);  // not started yet

    void startLoading();
    bool isLoading() const { return object().isActive(); }
    void pauseLoading() { object().setActive(false); }
    void stopLoading();  // and it is gone

    void update(float seconds) override;

private:
    Field<Image> progress{this, "progress"};
    Field<Text> progressLabel{this, "progressLabel"};
    CreepingProgress _currProgress;
};
