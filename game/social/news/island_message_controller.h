#pragma once

#include "game/social/news/island_message_item.h"
#include "game/ui/ui_popup_base.h"

// The island's news: who attacked, raided or joined, and how long ago.
class IslandMessageController : public UIPopupBase {
public:
    static void createAndPopup();
    void Open();

private:
    void showAdItem(bool shown);

    Field<ScrollView> scrollView{this, "scrollView"};
    Field<Object> listNode{this, "listNode"}, emptyNode{this, "emptyNode"};
    Field<IslandMessageAdItem> adItem{this, "adItem"};
    Setting<Ref<Template>> row{this, "row"};
};
