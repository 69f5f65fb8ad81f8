/*
 * A popup with a list of targets and the row it makes for each of them. The popup gives a row its
 * player and listens to its OnClick, so the row needs to know neither the panel nor the requests.
 */
#pragma once

#include <vector>

#include "game/hud/widgets/avatar_name_controller.h"
#include "game/island/attack/attack_island_manager.h"
#include "game/ui/ui_popup_base.h"

// One player in the list of targets, with the button of their kind.
class AttackChangeItemController : public Component {
public:
    void Init(const std::shared_ptr<KPlayer>& player, AttackIslandManager::TargetType type);

    Event<> OnClick{this, "OnClick"};

private:
    Field<AvatarNameController> avatarNameController{this, "AvatarName"};
    Field<Text> starNumText{this, "starNumText"};
    Field<Object> btnRevenge{this, "btnRevenge"};
    Field<Object> btnRandom{this, "btnRandom"};
    Field<Object> btnAttack{this, "btnAttack"};
};

// Whom else the player could attack: a random player and their enemies, or their friends.
class AttackChangeController : public UIPopupBase {
public:
    void Open(bool isRevenge, AttackPanelController& panel);

private:
    using TargetType = AttackIslandManager::TargetType;
    using Players = std::vector<std::shared_ptr<KPlayer>>;

    Flow<> Fill(bool isRevenge);
    // Leaves its result in the panel's randomTargetInfo, where Fill picks it up.
    Flow<> FindRandomTarget(Players friends);
    void GenItem(const std::shared_ptr<KPlayer>& player, TargetType type);
    // Takes the id by value, because the flow still needs it after the click handler has returned.
    Flow<> OnChangeTarget(std::string targetId, TargetType type);

    Field<Object> titleBg{this, "titleBg"};
    Field<Text> titleText{this, "titleText"};
    Field<Image> seaBattle{this, "seaBattle"};
    Field<Object> rows{this, "rows"};
    Field<Object> nobodyNode{this, "nobodyNode"};
    Setting<Ref<Template>> itemPrefab{this, "itemPrefab"};
    // The panel that opened the list. It takes the choice and can be gone after a wait.
    Ref<AttackPanelController> _controller;
};
