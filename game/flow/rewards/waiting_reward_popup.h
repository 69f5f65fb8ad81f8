#pragma once

#include <functional>
#include <optional>
#include <string_view>

#include "game/data/records/reward.h"
#include "game/rewards/popups/claim_popup.h"

// The base of the popups that claim a reward which waits on the server. Only collecting closes them, until a claim has
// failed. Their templates have a node "contentNode" for the items and a button with click="onClickCollect".
class WaitingRewardPopup : public ClaimPopup {
public:
    using Callback = std::function<void()>;
    void Open(Shared<Reward> reward, Callback closeCallback = {});  // without a reward it closes again

protected:
    // In what these popups differ.
    struct Manner {
        std::string_view reason;           // under which the items are credited
        std::optional<float> labelHeight;  // of the amounts, in their cells
        bool staysWhenRefused = false;     // for another try
        bool withCards = false;            // shows dynamic cards, and the rewards of sets that it completes
        bool hearsPushes = false;          // a pushed answer counts as the claim's
        bool showsSpinner = false;
    };
    virtual Manner manner() const = 0;

    virtual bool canShow() const { return !reward->items.empty(); }  // else it closes again
    virtual void refreshUI();                                        // the items
    virtual void onClickCollect() { collect(); }
    virtual void onClaimed() {}  // before the items fly
    void allowLeaving();         // shows the close button, for a reward that can't be claimed now

    Shared<Reward> reward;

private:
    Ask claim() final {
        return [id = reward->id, manner = manner()] { return claimReward(id, manner); };
    }
    static Flow<Claim> claimReward(int64_t rewardId, Manner manner);
    Flow<> present(Items paid) final;
    void onRefused() final;
    void onUnanswered() final { allowLeaving(); }

    OptionalField<Object> contentNode{this, "contentNode"};  // not for one that shows its items itself
    Action collectTap{this, "onClickCollect", [this] { onClickCollect(); }};
    OptionalField<Button> btnLeave{this, "btnLeave"};
};
