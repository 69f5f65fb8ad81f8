#pragma once

#include "engine/motion/flow.h"
#include "engine/widgets/widgets.h"

// The field of the settings in which the player redeems a code of the fan page.
class RewardCodeController : public Component {
public:
    void OnClaim();
    void Reset() { inputField->setText(""); }

private:
    Flow<> Redeem(std::string code);

    Field<TextInput> inputField{this, "inputField"};
    Action claim{this, "OnClaim", [this] { OnClaim(); }};
    Routine _requesting;
};
