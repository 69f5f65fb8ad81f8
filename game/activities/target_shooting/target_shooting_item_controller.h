#pragma once

#include <span>

#include "game/activities/activity_manager.h"
#include "game/ui/view_holder.h"

class TargetShootingActivity;

struct TargetShootingItemHelper : ViewHolder {
    Field<Object> rewardNode{this, "rewardNode"}, hitMark{this, "hitMark"};
    Field<Button> button{this, "button"};
    Field<Image> icon{this, "icon"};
    Event<> clickEvent{this, "onClick"};
};

// One wooden bird: it shows a reward or its painted side, turns, and topples.
class TargetShootingItemController : public Component {
public:
    struct Prize {
        Shared<Item> item;
        bool isBig = false;
    };

    static TargetShootingItemController& addComponent(TargetShootingItemHelper& holder,
                                                      const TargetShootingActivity& event);
    bool isKnockedDown() const { return used; }
    Object* getRewardItem() const;  // its view; none while it shows none

    // At once
    void resetToShowReward(const Prize& prize);
    void resetToHitable();
    void resetToFallen();

    Flow<> shuffleItem(Prize prize);  // it turns and shows that
    Flow<> hitAnim(Prize prize);
    Flow<> fallAnim();

private:
    void showFrame(std::string_view name);
    void flip(std::span<const std::string_view> frames, double interval);

    Ref<TargetShootingItemHelper> view;
    ActivityRef<> activity;
    bool used = false;
    Tween animSequence;
};
