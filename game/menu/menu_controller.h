#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "game/hud/widgets/avatar_name_controller.h"
#include "game/hud/widgets/red_point_controller.h"
#include "game/ui/hold.h"
#include "game/ui/ui_popup_base.h"

// The board that slides in from the right and leads to everything that has no icon.
// Where the player wants to go opens once it has slid out again.
class MenuController : public UIPopupBase {
public:
    MenuController();

    void Init() override;
    void Show() override;
    void ShowOver() override;
    void Hide() override;
    void HideOver() override;

private:
    void fitBoard();
    void refreshEntries();
    void refreshPlayer();
    void OnIslandNews();

    Field<Object> board{this, "board"};
    Field<Object> closeBtnObj{this, "closeBtnObj"};
    Field<Object> btnIslandShop{this, "btnIslandShop"};
    Field<Object> cardBtnObj{this, "cardBtnObj"};
    Field<Object> dailyWheelObj{this, "dailyWheelObj"};
    Field<Object> dailyBonusObj{this, "dailyBonusObj"};
    Field<RedPointController> giftsRedPoint{this, "giftsRedPoint"};
    Field<RedPointController> friendRedPoint{this, "friendRedPoint"};
    Field<AvatarNameController> avatarNameController{this, "avatarNameController"};
    Field<Image> nameBack{this, "nameBack"};
    Field<Object> debugNode{this, "debugNode"};
    std::vector<std::unique_ptr<Action>> buttons_;

    int _waitingOperation = 0;  // the chosen row of the destinations, from 1
    std::int64_t shownInFrame_ = -1;
    Hold sliding_;
};
