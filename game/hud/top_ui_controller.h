#pragma once

#include "engine/widgets/widgets.h"
#include "game/ui/ui_base.h"

// The bar over the player's own scenes: their coins, stars and shields, and the buttons between slot and
// island.
class TopUIController : public UIPanelBase {
public:
    static void OpenAndInit();  // as the top bar of the UI manager; there is one for all scenes

    void Init() override;

private:
    void Refresh();
    void OnEnterPlayerIsland() { ShowWayTo(*buttonGoSlots); }
    void OnExitPlayerIsland() { ShowWayTo(*buttonGoIsland); }
    void ShowWayTo(const Object& button);
    static void GoToSlot();
    static void GoToIsland();

    Field<Text> coinLabel{this, "coinLabel"};
    Field<Text> starLabel{this, "starLabel"};
    Fields<Image> shieldArr{this, "shieldArr"};
    Field<Object> buttonGoSlots{this, "buttonGoSlots"};
    Field<Object> buttonGoIsland{this, "buttonGoIsland"};
    Action onClickSlotsButton{this, "onClickSlotsButton", GoToSlot};
    Action onClickIslandButton{this, "onClickIslandButton", GoToIsland};
};
