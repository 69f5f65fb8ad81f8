#pragma once

#include "engine/widgets/widgets.h"

// The star counter.
class StarController : public Component {
public:
    void Refresh();
    void setStarNum(int star);
    void FlyStar(
        Vec3 fromPos);  // from a place that the camera sees; its landing shows the count of this moment

    Field<Object> starTrans{this, "starTrans"};  // the icon
    Field<Object> starFlyToHolder{this, "starFlyToHolder"};

private:
    Field<Text> starNumText{this, "starNumText"};
};
