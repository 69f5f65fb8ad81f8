#pragma once

#include <functional>
#include <optional>
#include <string_view>

#include "engine/motion/flow.h"
#include "game/data/records/reward.h"
#include "game/ui/ui_popup_base.h"

struct S2CClaimRewards;

// A popup that shows a waiting reward, claims it with its one button and lets it fly. Only collecting closes it.
// Its template has a node "contentNode" for the items and a button with click="onClickCollect".
class ClaimPopupBase : public UIPopupBase {
public:
    using Callback = std::function<void()>;

    void Open(Shared<Reward> reward, Callback closeCallback = {});  // without a reward it closes again

protected:
    // In what the claim popups differ.
    struct Manner {
        std::string_view reason;           // under which the items are credited
        std::optional<float> labelHeight;  // of the amounts, in their cells
        bool staysWhenRefused = false;     // for another try
        bool withCards = false;            // shows dynamic cards, and the rewards of sets that it completes
    };
    virtual Manner manner() const = 0;

    virtual void refreshUI();  // the items
    virtual void onClickCollect();
    virtual void onClaimed(const S2CClaimRewards&) {}  // before the items fly

    Shared<Reward> reward;

private:
    static Flow<> Claim(Ref<ClaimPopupBase> popup, int64_t rewardId, Manner manner);

    OptionalField<Object> contentNode{this, "contentNode"};  // not for one that shows its items itself
    Action collect{this, "onClickCollect", [this] { onClickCollect(); }};
    bool onceFlag = false;  // a claim is under way
};

// Shrinks a row of reward cells that would be wider than its window.
void fitRewardRow(Object& row);
