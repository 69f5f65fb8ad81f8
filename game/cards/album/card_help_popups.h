#pragma once

#include <functional>

#include "engine/widgets/widgets.h"
#include "game/ui/ui_popup_base.h"

// The two pages that explain cards.
class CardInfoPopupController : public UIPopupBase {
public:
    void Open();

private:
    void showPage(std::size_t page);

    Fields<Object> infoNodeList{this, "infoNode"};
    Fields<Object> buttonList{this, "pageButton"};  // each leads to its page
    Action onClickLeft{this, "onClickLeft", [this] { showPage(0); }};
    Action onClickRight{this, "onClickRight", [this] { showPage(1); }};
};

// Tells the player that there are cards from now on.
class CardTipsController : public UIPopupBase {};

// Invites to the players' group, where cards are swapped.
class CardGroupController : public UIPopupBase {
public:
    static void createAndPopup();

private:
    static void openGroupPage();

    Action onClick{this, "onClick", openGroupPage};
};

// Tells the player that spare cards buy boxes from now on, and leads to the album.
class CardForChestIntroduceController : public UIPopupBase {
public:
    static void createAndPopup(std::function<void()> callback);
    void Open();

private:
    void openAlbum();

    Action onClick{this, "onClick", [this] { openAlbum(); }};
};
