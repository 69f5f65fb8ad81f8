#pragma once

#include <functional>
#include <string>

#include "game/activities/activity_claim.h"
#include "game/rewards/popups/gift_box_claim_popup.h"

class TournamentActivity;

// The gift of a reached section: its box flies in, a tap claims and opens it, another collects what it held.
class TournamentRewardController : public GiftBoxClaimPopup {
public:
    using Callback = std::function<void(bool isError)>;  // once, when the popup is gone or couldn't open
    static constexpr bool clickSound = false;

    static void createAndPopup(const std::string& path, const TournamentActivity& event, Callback callback,
                               Vec3 worldPos);
    void Open(const TournamentActivity& event, Callback callback, Vec3 worldPos);

private:
    Ask claim() override {
        return [event = _activity, section = section] { return claimGift(event, section); };
    }
    static Flow<Claim> claimGift(ActivityRef<TournamentActivity> event, ActivityClaim::ShownSection section);
    void onRefused() override;

    ActivityRef<TournamentActivity> _activity;
    ActivityClaim::ShownSection section;
};

// Claims the prize of the final rank. It stays until that is paid or refused.
class TournamentFinalClaimPopup : public ClaimPopup {
protected:
    void Open(const TournamentActivity& event);

private:
    Ask claim() override {
        return [event = activity] { return claimPrize(event); };
    }
    static Flow<Claim> claimPrize(ActivityRef<TournamentActivity> event);

    ActivityRef<TournamentActivity> activity;
};

// For a rank with a prize of its own: the player on the podium.
class TournamentFinalRewardController : public TournamentFinalClaimPopup {
public:
    static Ref<TournamentFinalRewardController> createAndPopup(const TournamentActivity& event);
    void Open(const TournamentActivity& event);
};

// For all other ranks.
class TournamentCommonFinalNormalController : public TournamentFinalClaimPopup {
public:
    static Ref<TournamentCommonFinalNormalController> createAndPopup(const TournamentActivity& event);
    void Open(const TournamentActivity& event);

private:
    Field<Object> rewardNode{this, "rewardNode"};
    Action clickCollect{this, "onClickCollect", [this] { collect(); }};
};
