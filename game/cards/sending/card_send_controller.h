/*
 * Declares the friend picker and its rows. A row holds the player it shows and reports a tap to
 * the CardSendController above it, which owns the selection and redraws the rows. The chosen
 * friend and the card then go on to the card picker.
 */
#pragma once

#include <vector>

#include "engine/motion/flow.h"
#include "game/data/records/player.h"
#include "game/hud/widgets/avatar_name_controller.h"
#include "game/ui/simple_loop_scroll_view.h"
#include "game/ui/ui_popup_base.h"

// A friend in the picker.
class CardSendCellController : public Component {
public:
    void show(Shared<KPlayer> player, bool isSelect);

private:
    void onSelect();

    Field<AvatarNameController> avatar{this, "avatar"};
    Field<Text> nameLabel{this, "nameLabel"};
    Field<Object> selectImg{this, "selectImg"};
    Action select{this, "onSelectFriend", [this] { onSelect(); }};

    // Null until the first show(), which compares the new player with it.
    Shared<KPlayer> friendData;
};

// The first step of sending cards: which friend gets them.
class CardSendController : public UIPopupBase {
public:
    static void createAndPopup(int cardId);  // that is picked already, or 0
    void Open(int cardId);

    void onChangeSelect(Shared<KPlayer> player);

private:
    Flow<> loadFriends();
    void onEndEdit(std::string_view text);
    void refreshUI();
    void onSelect();

    Field<SimpleLoopScrollView> tableView{this, "tableView"};
    Field<Image> selectBtn{this, "selectBtn"};
    Field<TextInput> nameInput{this, "nameInput"};
    Field<Object> emptyNode{this, "emptyNode"};
    Setting<Ref<Template>> rowView{this, "rowView"};
    Action next{this, "onSelect", [this] { onSelect(); }};

    int selectCardId = 0;
    // showList shares its players with friendsList, so comparing pointers is enough to find the
    // selected row.
    std::vector<Shared<KPlayer>> friendsList, showList;
    Shared<KPlayer> selectFriend;
    // Tells a list still loading from one that came back empty.
    bool hasFriendList = false;
};
