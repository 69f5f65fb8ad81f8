#pragma once

#include "engine/motion/flow.h"
#include "game/ui/ui_popup_base.h"

// The player's account, and the way to its deletion.
class AccountController : public UIPopupBase {
public:
    static void createAndPopup();

private:
    void onDeleteAccount();

    Action deleteAccount{this, "onDeleteAccount", [this] { onDeleteAccount(); }};
};

// Deletes the account once the player has typed the word for it. The game then starts again.
class AccountDeleteController : public UIPopupBase {
public:
    static void createAndPopup();

private:
    void onDeleteAccount();
    static Flow<> Delete();

    Field<TextInput> codeInput{this, "codeInput"};
    Field<Object> tipLabel{this, "tipLabel"};
    Action deleteAccount{this, "onDeleteAccount", [this] { onDeleteAccount(); }};
    Routine deleting_;
};
