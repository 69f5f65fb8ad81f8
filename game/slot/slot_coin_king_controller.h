#pragma once

#include <memory>

#include "engine/widgets/widgets.h"
#include "game/hud/widgets/avatar_name_controller.h"

struct TargetInfo;

// The player whom the next raid will hit, above the reels: face, name, coins, and what the bet makes of them.
class SlotCoinKingController : public Component {
public:
    void Refresh(const std::shared_ptr<TargetInfo>& target, bool anim);  // none leaves the last one
    void RestartAvatar();

    void refreshBet();
    void hideBet();
    void showBet();

private:
    void ShowTarget(const std::shared_ptr<TargetInfo>& target);

    Field<AvatarNameController> avatarNameController{this, "avatarNameController"};
    Field<Text> nameText{this, "nameText"};
    Field<Text> coinText{this, "coinText"};
    Field<Text> betText{this, "betText"};
    Field<Image> betImage{this, "betImage"};
    Field<Object> avatarImage{this, "kingsFace"};
    Setting<int> coinBetY{this, "coinBetY", -17};
    Setting<int> nameBetY{this, "nameBetY", 22};
    Setting<int> diffY{this, "diffY", 17};  // by which both make room for the bet
};
