#pragma once

#include <array>
#include <memory>

#include "engine/motion/flow.h"
#include "game/hud/widgets/avatar_name_controller.h"
#include "game/ui/simple_loop_scroll_view.h"
#include "game/ui/ui_popup_base.h"

struct RankInfo;

// The boards of the player's friends, their country and the world, a tab each.
class LeaderboardController : public UIPopupBase {
public:
    static void createAndPopup();
    void Open();

private:
    void changeTab(std::size_t tab);
    Flow<> refreshTab();

    Fields<Image> tabButtons{this, "tabButtons"};
    Fields<SimpleLoopScrollView> tableViews{this, "tableViews"};
    Setting<Ref<Atlas>> leaderboardAtlas{this, "leaderboardAtlas"};
    Setting<Ref<Template>> row{this, "row"};
    Action onTabFriend{this, "onTabFriend", [this] { changeTab(0); }};
    Action onTabCountry{this, "onTabCountry", [this] { changeTab(1); }};
    Action onTabGloabl{this, "onTabGloabl", [this] { changeTab(2); }};

    std::size_t _tab = 0;
    std::array<bool, 3> createdList{};  // the tab's list has been filled
    bool isNetWorking = false;          // a board is under way
};

// A place on a board: a tap visits who holds it, or invites somebody to.
class LeaderboardCellController : public Component {
public:
    void show(std::shared_ptr<RankInfo> rank, LeaderboardController& controller);

private:
    void tap();

    Field<AvatarNameController> player{this, "player"};
    Field<Text> rankLabel{this, "rankLabel"}, starLabel{this, "starLabel"}, spinLabel{this, "spinLabel"};
    Field<Image> rankSprite{this, "rankSprite"};
    Field<Object> selfBgCell{this, "selfBgCell"}, playerNode{this, "playerNode"},
        inviteButton{this, "inviteButton"};
    Setting<Ref<Atlas>> atlas{this, "atlas"};
    Action onClick{this, "onClick", [this] { tap(); }};

    std::shared_ptr<RankInfo> _rank;
    Ref<LeaderboardController> _controller;
};
