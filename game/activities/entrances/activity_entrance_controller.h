#pragma once

#include <functional>
#include <string>

#include "engine/motion/flow.h"
#include "game/activities/activity_screens.h"
#include "game/activities/entrances/activity_entrance_base.h"

struct ActivityEntranceHelper;
struct ActivityIdParam;
struct ActivityParam;
struct itemToActivityChangedParam;

// The icon that most events have: their picture, the time left and a red dot. An event that needs more derives from
// it, and says so in its `createEntrance`:
//   return ActivityEntranceController::create<EggRaidsEntranceController>(*this, fromLogin);
class ActivityEntranceController : public ActivityEntranceBase {
public:
    template <class Entrance = ActivityEntranceController>
    static Ref<Entrance> create(const ActivityBase& activity, bool fromLogin) {
        const Ref<Entrance> icon = openActivityScreen<Entrance>(activity.getEntrancePrefabPath());
        if (!icon) return nullptr;
        icon->setActivity(activity.getActivityId());
        if (activity.isItemToActivity() && !fromLogin) icon->enterAnim();
        return icon;
    }

    void setActivity(int id) override;
    void enterAnim();
    bool getRedDotFlag() const override { return redDotFlag; }

protected:
    void refreshTime() override;
    virtual void onClick();
    void refreshRedDot(bool flag);

    // What the event has collected: activity_entrance_flight.cpp
    void listenToChangedValue();        // from now on this icon shows it, with `showActivityAnim`
    virtual Flow<> showActivityAnim();  // the value is cleared afterwards
    bool isShowingValue() const { return showing.isRunning(); }
    // A trail of the event's icons from the slot to this one, led by "+N". Touches are locked meanwhile.
    Flow<> flyIcons(int changed, Ref<Sprite> picture = nullptr);

private:
    void refreshCurrentActivityType();
    void announceItemChange() const;
    void onItemToActivityChanged(const itemToActivityChangedParam& param);
    void checkRedDot(const ActivityIdParam& param);
    void onActivityValueChanged(const ActivityParam& param);
    Flow<> showChangedValue(std::function<void()> onAnimFinish);
    bool isChosen() const;

    Ref<ActivityEntranceHelper> view;
    Routine showing;
    bool redDotFlag = false;
};

// The trail of `flyIcons` between any two places of the screen.
Flow<> flyActivityIcons(Ref<Template> flyIcon, int changed, Vec3 start, Vec3 end,
                        Ref<Sprite> picture = nullptr);
