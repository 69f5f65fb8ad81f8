#pragma once

#include <functional>
#include <optional>
#include <string_view>

#include "engine/motion/flow.h"
#include "game/data/records/reward.h"
#include "game/ui/ui_popup_base.h"

struct S2CClaimRewards;

// A popup that shows a waiting reward, claims it with its one button and lets it fly. Only collecting closes it,
// until a claim has failed.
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
        bool hearsPushes = false;          // a pushed answer counts as the claim's
    };
    virtual Manner manner() const = 0;

    virtual bool canShow() const { return !reward->items.empty(); }  // else it closes again
    virtual void refreshUI();                                        // the items
    virtual void onClickCollect();
    virtual void onClaimed(const S2CClaimRewards&) {}  // before the items fly
    void allowLeaving();  // shows the close button, for a reward that can't be claimed now

    Shared<Reward> reward;

private:
    // One reward's claim, which outlives the popup.
    struct Claim {
        Ref<ClaimPopupBase> popup;
        int64_t rewardId;
        Manner manner;
        bool isPaid = false;
    };
    static Flow<> Ask(Shared<Claim> claim);
    static Flow<> Settle(Shared<Claim> claim, S2CClaimRewards reply);

    OptionalField<Object> contentNode{this, "contentNode"};  // not for one that shows its items itself
    Action collect{this, "onClickCollect", [this] { onClickCollect(); }};
    OptionalField<Button> btnLeave{this, "btnLeave"};
    Shared<Claim> claim_;
    bool onceFlag = false;  // a claim is under way
};

// Shrinks a row of reward cells that would be wider than its window.
void fitRewardRow(Object& row);
