#pragma once

#include "engine/widgets/widgets.h"
#include "game/activities/entrances/activity_entrance_base.h"

// Stands for an event until the player has joined it, and downloads its content meanwhile.
class ActivityLoadingEntranceController : public ActivityEntranceBase {
public:
    static Ref<ActivityLoadingEntranceController> createActivityIcon();

    void setActivity(int id) override;
    bool isLoadingPlaceholder() const override { return true; }
    void update(float seconds) override;

private:
    void refreshTime() override;
    void startLoading(const ActivityBase& event);
    void refreshProgress(float value);
    void onClick();

    Field<Image> progress{this, "progress"};
    Field<Text> progressLabel{this, "progressLabel"};
    Action click{this, "onClick", [this] { onClick(); }};

    bool isBegin = false;
    float currProgress = 0;
};

// Stands for an event that needs a newer version of the app.
class UnknownActivityEntranceController : public ActivityEntranceBase {
public:
    static Ref<UnknownActivityEntranceController> createActivityIcon();

private:
    void refreshTime() override;
    void onClick();

    Action click{this, "onClick", [this] { onClick(); }};
};
