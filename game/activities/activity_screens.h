#pragma once

#include <string>

#include "game/activities/activity_manager.h"
#include "game/activities/countdown.h"
#include "game/ui/ui_manager.h"
#include "game/ui/ui_path_helper.h"

// Opens a screen whose template comes with an event. None when the path is empty or the template is missing.
template <class Screen, class... Args>
Ref<Screen> openActivityScreen(const std::string& path, Args&&... args) {
    if (path.empty()) return nullptr;
    UIPathHelper::setUIPath(typeName<Screen>(), path);
    return UIManager::Instance().Open<Screen>(std::forward<Args>(args)...);
}

// What a tap on an event's icon does: its introduction opens, or the request to update the app.
template <class Screen, class Activity>
Ref<Screen> introduce(const Activity& activity) {
    if (!activity.checkAppVersion()) return nullptr;
    return openActivityScreen<Screen>(activity.getIntroducePath(), activity);
}

// The poster of an event: its texts and figures, the countdown, one button, and one that closes it.
class IntroductionBase : public UIPopupBase {
protected:
    void begin(const ActivityBase& activity, Text& timeLabel, Signal<>& clickEvent, Signal<>& closeEvent);
    virtual void onClick() { Close(); }
    virtual void onClose() { Close(); }
};

// The same for one class of events and the view holder of its template; all it lacks is what it says.
template <class Activity, class Holder>
class Introduction : public IntroductionBase {
public:
    void Open(const Activity& activity) {
        Holder& view = object().template getOrAdd<Holder>();
        begin(activity, *view.timeLabel, view.clickEvent, view.closeEvent);
        refreshUI(view, activity);
    }

protected:
    using View = Holder;
    virtual void refreshUI(View& view, const Activity& activity) = 0;
};
