/*
 * Declares the rating popup, whose three buttons either start the review or decline it.
 */
#pragma once

#include <functional>

#include "engine/motion/flow.h"
#include "game/ui/ui_popup_base.h"

// Asks the player to rate the game in the phone's store.
class RateusController : public UIPopupBase {
public:
    static void createAndPopup(std::function<void()> closeCallback = {});
    void Open(std::function<void()> closeCallback);

private:
    void onRateApp();
    void decline(std::string_view how);
    // Static and given a Ref, as the popup may be gone before the store answers.
    static Flow<> Review(Ref<RateusController> popup);

    Action rate{this, "onRateApp", [this] { onRateApp(); }};
    // Differs from onClose only in the word that is logged.
    Action onThanks{this, "onThanks", [this] { decline("clickThanks"); }};
    Action onClose{this, "onClose", [this] { decline("clickClose"); }};
    bool rating_ = false;
};
