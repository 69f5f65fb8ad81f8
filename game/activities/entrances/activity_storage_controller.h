#pragma once

#include <map>
#include <vector>

#include "engine/motion/tween.h"
#include "engine/world/fields.h"
#include "game/activities/entrances/activity_entrance_base.h"

// The drawer below the column of events. It takes the icons of the small ones when the column is too long.
class ActivityStorageController : public Component {
public:
    using Entrances = std::map<int, Ref<ActivityEntranceBase>>;  // by event

    void storageActivity(const Entrances& dictionary, std::vector<int> storageList);  // shows it, closed
    void shrink();
    void hide();

    void created() override;

private:
    void onClick() { slide(!expand); }
    void slide(bool open);
    void refreshRedDot();

    Field<Object> redDot{this, "redDot"};
    Field<Object> activityNode{this, "storageStrip"};
    Action click{this, "onClickStorage", [this] { onClick(); }};

    std::vector<Ref<ActivityEntranceBase>> stored;
    bool expand = false;
    Tween sliding;
};
