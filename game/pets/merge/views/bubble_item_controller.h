#pragma once

#include "engine/widgets/widgets.h"

struct EquipInfo;

// A stack of equal pieces that have found no room on the merge board. A tap lays them out.
class BubbleItemController : public Component {
public:
    void setBubbleInfo(const EquipInfo& info);
    void driftAnim();
    std::int64_t guid() const { return guid_; }

private:
    void onClick();

    Field<Image> weaponIcon{this, "weaponIcon"};
    Field<Text> countLabel{this, "countLabel"};
    Field<Object> rootNode{this, "rootNode"};  // what drifts
    Action tap{this, "onClick", [this] { onClick(); }};

    std::int64_t guid_ = 0;
};
