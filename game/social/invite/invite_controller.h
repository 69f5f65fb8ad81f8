#pragma once

#include <string>

#include "engine/motion/flow.h"
#include "game/ui/ui_popup_base.h"
#include "game/ui/ui_tips_base.h"

// Two ways to bring a friend into the game, and what that pays: Facebook's dialog, or the player's own link.
class InviteController : public UIPopupBase {
public:
    // `enterType` tells the event log where the player came from.
    static Ref<InviteController> createAndPopup(std::string enterType);
    void Open(std::string enterType);

private:
    void start(Flow<> invite);
    Flow<> inviteByFacebook();
    Flow<> inviteByLink();
    void showInfo();

    Field<Text> spinLabel{this, "spinLabel"}, countLabelFb{this, "countLabelFb"},
        countLabel{this, "countLabel"};
    Field<Object> infoNode{this, "infoNode"};
    Action onClickFBInvite{this, "onClickFBInvite", [this] { start(inviteByFacebook()); }};
    Action onClickNaitveInvite{this, "onClickNaitveInvite", [this] { start(inviteByLink()); }};
    Action onClickInfo{this, "onClickInfo", [this] { showInfo(); }};

    std::string _enterType;
    Routine _invite;  // one at a time
};

// How inviting works.
class InviteInfoController : public UITipsBase {
public:
    void Open(Vec3 pos);
};
