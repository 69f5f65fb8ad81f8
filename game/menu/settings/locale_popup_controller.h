/*
 * Declares the language popup and its buttons, which stay without a language until Open calls Init
 * on them.
 */
#pragma once

#include "game/ui/ui_popup_base.h"

// One language to choose, in its own script.
class LocaleBtnController : public Component {
public:
    void Init(UIPopupBase& parentCtrl, int language);

private:
    void OnClick();

    Field<Object> btn{this, "btn"};
    // Shown in place of btn for the language in use.
    Field<Object> btnSelected{this, "btnSelected"};
    Field<Text> text{this, "text"};
    Field<Text> textSelected{this, "textSelected"};
    Action click{this, "OnClick", [this] { OnClick(); }};

    // Needed to close the popup from within the button; set by Init, so no click may come before
    // that.
    Ref<UIPopupBase> _parentCtrl;
    int _language = 0;
};

// The choice of the language. Another one restarts the game.
class LocalePopupController : public UIPopupBase {
public:
    void Open();

private:
    using LanguageBtn = Field<LocaleBtnController>;
    // The names must match the objects in the popup's layout.
    LanguageBtn englishBtn{this, "englishBtn"}, germanBtn{this, "germanBtn"},
        portugueseBtn{this, "portugueseBtn"};
    LanguageBtn frenchBtn{this, "frenchBtn"}, spanishBtn{this, "spanishBtn"},
        indonesiaBtn{this, "indonesiaBtn"};
    LanguageBtn chineseBtn{this, "chineseBtn"}, polishBtn{this, "polishBtn"}, italianBtn{this, "italianBtn"};
};
