/*
 * Ties the widgets of the settings view and the names of its clicks to handlers. Handlers that
 * touch a widget of this popup run through `this`; the static ones need nothing from it and only
 * call other classes.
 */
#pragma once

#include "game/menu/settings/sliding_switch.h"
#include "game/ui/ui_popup_base.h"

// The settings: sound, music, language, a field for reward codes, and the way to the account.
class SettingController : public UIPopupBase {
public:
    void Open();

private:
    // Reads the shown values anew, so it has to run whenever the popup opens again.
    void refresh();
    void onClickSound();
    void onClickMusic();
    static void onClickLikeus();
    static void onClickPrivacy();
    static void OnClickLanguage();
    static void onClickAccount();
    void OnClickId();

    Field<Text> languageBtnText{this, "languageBtnText"};
    Field<Text> idLabel{this, "idLabel"};
    Field<Text> versionLabel{this, "versionLabel"};
    Field<SlidingSwitch> soundSwitch{this, "soundSwitch"};
    Field<SlidingSwitch> musicSwitch{this, "musicSwitch"};
    // These two only change their own look.
    Field<SlidingSwitch> generalSwitch{this, "generalSwitch"};
    Field<SlidingSwitch> RASwitch{this, "RASwitch"};
    Field<Object> accountNode{this, "accountNode"};

    // The size is written out, so a tenth row compiles only when the number is raised too. The two
    // Noti rows flip the switch by its own isOn(), the only place that holds their state.
    Action buttons[9]{
        {this, "onClickSound", [this] { onClickSound(); }},
        {this, "onClickMusic", [this] { onClickMusic(); }},
        {this, "onClickGeneralNoti", [this] { generalSwitch->show(!generalSwitch->isOn()); }},
        {this, "onClickRANoti", [this] { RASwitch->show(!RASwitch->isOn()); }},
        {this, "onClickLikeus", onClickLikeus},
        {this, "onClickPrivacy", onClickPrivacy},
        {this, "OnClickLanguage", OnClickLanguage},
        {this, "onClickAccount", onClickAccount},
        {this, "OnClickId", [this] { OnClickId(); }},
    };
};
