#pragma once

#include <functional>

#include "game/data/records/reward.h"
#include "game/ui/ui_popup_base.h"

// Asks the player to move to another app of the game, where a reward waits for them.
class MigrationController : public UIPopupBase {
public:
    static void createAndPopup(Shared<Reward> reward, std::function<void()> closeCallback = {});
    void Open(Shared<Reward> reward, std::function<void()> closeCallback);

private:
    void onGoStore();

    Field<Object> contentNode{this, "contentNode"};
    Field<Text> contentLabel{this, "contentLabel"};
    Action goStore{this, "onGoStore", [this] { onGoStore(); }};
    Shared<Reward> migrationReward;
};
