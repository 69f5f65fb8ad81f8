#pragma once

#include <vector>

#include "engine/world/timer.h"
#include "game/ui/ui_base.h"

class ActivityBase;

// The icon of a timed event at the edge of the screen. It looks at its event once a second, and shows or hides
// itself; whoever hosts it lays the icons out on "UpdateActivityIconPos".
class ActivityEntranceBase : public UIBase {
public:
    virtual void setActivity(int id);

    virtual int getActivityId() const { return activityId; }
    virtual int getActivityType() const { return activityType; }  // 0 for the loading and the unknown icon
    virtual bool getRedDotFlag() const { return false; }
    virtual bool isLoadingPlaceholder() const { return false; }
    bool IsIconShow() const { return isIconShow; }

    // The icon that an event shows now: its own, one that waits for its content, or one that asks for an update.
    static Ref<ActivityEntranceBase> createFor(ActivityBase& activity, bool fromLogin);

    // Nothing is under way that an event's screen would interrupt. Asking stops auto spin.
    static bool canOpenActivity();

protected:
    virtual void refreshTime() = 0;
    ActivityBase* activity() const;  // none once it is gone
    void SetIsIconShow(bool show);   // an icon that leaves asks for the events to come
    void showIcon(bool show);

    int activityId = 0;
    int activityType = 0;
    Timer timer;

private:
    bool isIconShow = true;
};

// Into the order in which their icons stand. Ids without an event are left out.
void sortEntrances(std::vector<int>& activityIds);
