#pragma once

#include <string>

#include "engine/widgets/widgets.h"
#include "game/slot/reels/spin_button.h"
#include "game/slot/spin_layer.h"

class KSlotActivityController;
class PlayerIslandLoader;

// The slot half of the player's scene: the machine of their island, its button and the count of their spins.
class SlotManager : public Component {
public:
    void Init(PlayerIslandLoader& islandLoader);  // takes its machine, in place of the one it has
    void SetIslandChanged() { _islandChanged = true; }

    void Show() { holder->setActive(true); }
    void Hide();
    bool canLeaveSlotUI(bool /*stopAuto*/) const { return true; }  // the reels stand still

    void setClickEnabled(bool enabled);

    void showCoinKing();
    void CheckWeakGuideSpin();
    void CheckGuideBet();
    void shieldToSpinAnim(int spins);     // shows them; the profile has them already
    void addSpinTextMoveTips(int spins);  // "+10" over the counter
    KSlotActivityController* ActivityController() const { return nullptr; }

    Field<SpinButton> spinBtn{this, "spinBtn"};
    Field<KSkerrinSpinLayer> spinController{this, "spinController"};

private:
    void Refresh();

    Field<Object> holder{this, "holder"};
    Field<Object> machineHolder{this, "machineHolder"};
    Field<Image> spinsFill{this, "spinsFill"};
    Field<Text> spinsLabel{this, "spinsLabel"};

    std::string _islandName;      // of the machine
    bool _islandChanged = false;  // since the reels got their symbols
};
