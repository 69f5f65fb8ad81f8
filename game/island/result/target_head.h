#pragma once

#include "game/hud/widgets/avatar_name_controller.h"
#include "game/ui/locale/text_key.h"

// The head of the panels on another player's island: whose it is, and the bet. Its view is common/TargetHead.
class TargetHead : public Component {
public:
    void showOwner(EnumTextKey title, const std::shared_ptr<KPlayer>& owner);
    void showBet(int bet);

    Field<Object> betBlock{this, "betBlock"};

private:
    Field<AvatarNameController> avatarNameController{this, "avatarNameController"};
    Field<Text> betTextTop{this, "betTextTop"};
};

// Writes "Win x3" on the plate that the text lies on. A bet of 1 hides the plate.
void showBetOn(Text& text, int bet);
