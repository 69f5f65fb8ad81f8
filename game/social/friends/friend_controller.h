#pragma once

#include <memory>
#include <vector>

#include "game/social/facebook_manager.h"
#include "game/ui/simple_loop_scroll_view.h"
#include "game/ui/ui_popup_base.h"

// The player among their friends, by stars, below those who ask to be one.
class FriendController : public UIPopupBase {
public:
    void Open();

    // For its rows and their tip, which may be gone before the server answers
    void answerRequest(std::string friendId, FacebookManager::HandleType handleType);
    void removeFriend(std::string friendId);

private:
    Flow<> load();
    Flow<> decide(std::string friendId, FacebookManager::HandleType handleType);
    Flow<> remove(std::string friendId);
    void removeRow(const std::string& friendId);
    void refreshUI();
    void invite();

    Field<SimpleLoopScrollView> tableView{this, "tableView"};
    Field<Text> countLabel{this, "countLabel"};
    Field<Object> labelNode{this, "labelNode"}, tipNode{this, "tipNode"};
    Setting<Ref<Template>> row{this, "row"};
    Action onInvite{this, "onInvite", [this] { invite(); }};

    FacebookManager::Players friendsList;  // as they are shown
};
