#pragma once

#include <functional>
#include <string>

#include "engine/widgets/widgets.h"

// The panel of an island's machine: the counter of spins, the bet, and the text of the last result.
class KSlotOperationController : public Component {
public:
    void RefreshSpinLabel(const std::string& text, int spins, int maxSpin, bool anim);
    void RefreshSpinExtraLabel(std::string text) { m_extraSpinsLabel->setText(std::move(text)); }
    void shieldToSpinAnim(int spins, std::function<void()> callback);
    void spinRewardAnim(int spins);

    std::function<void()> AddBetAction;  // what the bet button does
    void RefreshBet(int bet);
    void RefreshBetButton(int islandId);

    void SetSpinResult(std::string text) { m_resultLabel->setText(std::move(text)); }

    void ShowIdleSign(bool shown);  // what the display shows while it has no result
    void Release();

    Field<Object> coinKingHolder{this, "coinKingHolder"};
    Field<Object> activityHolder{this, "activityHolder"};
    Field<Text> m_betLabel{this, "betLabel"};
    Field<Text> m_resultLabel{this, "resultLabel"};
    Field<Button> m_betButton{this, "betButton"};
    Field<Image> superBetNode{this, "superBetNode"};
    Field<Text> superBetLabel{this, "superBetLabel"};
    Field<Image> spinProgress{this, "spinProgress"};

private:
    Field<Text> m_spinsLabel{this, "spinsLabel"};
    Field<Text> m_extraSpinsLabel{this, "extraSpinsLabel"};
    Field<Text> shieldToSpinLabel{this, "shieldToSpinLabel"};
    Field<Text> rewardSpinLabel{this, "rewardSpinLabel"};
    Field<Object> commonHolder{this, "commonHolder"};
    Field<Object> idleSign{this, "idleSign"};
    Action AddBet{this, "AddBet", [this] {
                      if (AddBetAction) AddBetAction();
                  }};

    int lastSpin = 0;
};

// The pictures that an island gives the reels and the button.
class KSlotAtlasController : public Component {
public:
    Setting<Ref<Atlas>> slotAtlas{this, "slotAtlas"};
};
