#pragma once

#include <functional>

#include "game/ui/ui_popup_base.h"

// Asks a new player to agree to the terms and the privacy policy, where the law wants that.
class GDPRPopController : public NetHighestPopupBase {
public:
    static void createAndPopup(std::function<void()> onAgree);
    void Open(std::function<void()> onAgree);

private:
    void Agree();
    static void OpenPage(std::string_view option);

    Action onClickYes{this, "onClickYes", [this] { Agree(); }};
    Action onClickTerm{this, "onClickTerm", [] { OpenPage("links.termsUrl"); }};
    Action onClickPrivacy{this, "onClickPrivacy", [] { OpenPage("links.privacyUrl"); }};
    std::function<void()> callback;
};
