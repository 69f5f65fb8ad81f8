#include "game/store/ads/video_entrances.h"

#include "game/core/not_built.h"

REGISTER_COMPONENT(VideoSpinEntranceController);
REGISTER_COMPONENT(VideoCoinEntranceController);

void VideoEntrance::init() {
    notBuilt(Feature::Ads);
    hideEntrance();
}
