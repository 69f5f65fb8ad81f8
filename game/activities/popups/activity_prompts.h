#pragma once

#include "game/ui/ui_popup_base.h"

class ActivityBase;

// Asks for an update of the app, for the sake of an event that needs it.
class UnknownActivityIntroduceController : public UIPopupBase {
public:
    static Ref<UnknownActivityIntroduceController> createAndPopup(const ActivityBase& activity);
    void Open(const ActivityBase& activity);

private:
    void onClick();

    Action click{this, "onClick", [this] { onClick(); }};
    Action close{this, "onClose", [this] { Close(); }};
};

// Says that an event is on its way.
class ActivityLoadingIntroduceController : public UIPopupBase {
public:
    static Ref<ActivityLoadingIntroduceController> createAndPopup();

private:
    Action click{this, "onClick", [this] { Close(); }};
    Action close{this, "onClose", [this] { Close(); }};
};

void openStorePage();  // the game's page in the phone's app store
