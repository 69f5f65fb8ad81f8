#pragma once

#include "engine/widgets/widgets.h"
#include "game/activities/entrances/activity_entrance_base.h"
#include "game/content/download/download_list.h"
#include "game/rewards/cells/creeping_progress.h"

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
    Flow<> fetch(ExternDownloadItem files, std::string taskName);
    void refreshProgress();
    void onClick();

    Field<Image> progress{this, "progress"};
    Field<Text> progressLabel{this, "progressLabel"};
    Action click{this, "onClick", [this] { onClick(); }};

    CreepingProgress currProgress;
    Routine fetching;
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
