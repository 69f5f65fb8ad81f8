#include "game/activities/jigsaw/jigsaw_activity.h"

#include "game/core/not_built.h"

JigsawActivity* JigsawActivity::getJigsawActivityByToken(int) {
    notBuilt(Feature::Jigsaw);
    return nullptr;
}

void JigsawActivity::showMainUI(std::function<void()> callback, int) {
    notBuilt(Feature::Jigsaw);
    if (callback) callback();
}
