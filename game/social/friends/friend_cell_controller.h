#pragma once

#include "game/hud/widgets/avatar_name_controller.h"
#include "game/social/friends/friend_controller.h"
#include "game/ui/ui_tips_base.h"

// A row of the friends: the player, a friend, or one who asks to be.
class FriendCellController : public Component {
public:
    void show(std::shared_ptr<KPlayer> player, FriendController& controller);

private:
    void tap();
    void answer(FacebookManager::HandleType handleType);

    Field<AvatarNameController> player{this, "player"};
    Field<Text> starLabel{this, "starLabel"};
    Field<Object> bgCell{this, "bgCell"}, selfBgCell{this, "selfBgCell"}, fbIcon{this, "fbIcon"};
    Field<Object> starNode{this, "starNode"}, requestNode{this, "requestNode"}, moreIcon{this, "moreIcon"};
    Action onClick{this, "onClick", [this] { tap(); }};
    Action onAccept{this, "onAccept", [this] { answer(FacebookManager::HandleType::Accept); }};
    Action onRefuse{this, "onRefuse", [this] { answer(FacebookManager::HandleType::Refuse); }};

    std::shared_ptr<KPlayer> _player;
    Ref<FriendController> _controller;
};

// What the player can do with a friend: visit them, or say goodbye.
class FriendInfoTipController : public UITipsBase {
public:
    void Open(std::shared_ptr<KPlayer> friendData, FriendController& controller, Vec3 pos);

private:
    void visit();
    void remove();

    Field<Text> nameLabel{this, "nameLabel"};
    Action onVisit{this, "onVisit", [this] { visit(); }};
    Action onRemove{this, "onRemove", [this] { remove(); }};

    std::shared_ptr<KPlayer> _friend;
    Ref<FriendController> _controller;
};
