#pragma once

#include <vector>

#include "game/data/records/player.h"
#include "game/ui/ui_popup_base.h"

// One face to choose.
class SetAvatarItem : public Component {
public:
    void Init(int idx);
    void Select(bool selected) { selectedImage->setActive(selected); }
    Signal<int> onChosen;

private:
    Field<Image> avatar{this, "avatar"};
    Field<Object> selectedImage{this, "selectedImage"};
    Action tap{this, "OnClick", [this] { onChosen(_idx); }};
    int _idx = 0;
};

// The newcomer chooses a face and a name. Both of its buttons save.
class SetAvatarController : public UIPopupBase {
public:
    static constexpr int AvatarNum = KPlayer::avatarsToChoose;

    void Open();
    void Close() override;  // and the tutorial goes on

private:
    void Choose(int idx);
    void OnSave();

    Field<TextInput> nameInput{this, "nameInput"};
    Field<Image> avatar{this, "bigAvatar"};
    Field<Object> itemTemplate{this, "itemTemplate"};
    Action saveTap{this, "OnSave", [this] { OnSave(); }};
    Action closeTap{this, "OnClose", [this] { OnSave(); }};

    std::vector<Ref<SetAvatarItem>> _items;
    int _currAvatarIdx = 0;
    bool _closing = false;
};
