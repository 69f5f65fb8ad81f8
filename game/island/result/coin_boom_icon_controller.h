#pragma once

#include "engine/widgets/widgets.h"

// The sign of a coin boom, which flies into a result and raises it.
class CoinBoomIconController : public Component {
public:
    void setActivityIcon(const Ref<Sprite>& sprite);
    Tween showCoinBoomAnim(Vec3 endPos);

private:
    Field<Image> backLight{this, "backLight"};
    Field<Image> activityIcon{this, "activityIcon"};
    Field<Object> tailNode{this, "tailNode"};
};
