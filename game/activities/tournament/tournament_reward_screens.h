#pragma once

#include <functional>
#include <string>

#include "game/activities/activity_manager.h"
#include "game/rewards/boxes/gift_box_opening.h"
#include "game/ui/ui_popup_base.h"

class TournamentActivity;

// The gift of a reached section: its box flies in, a tap claims and opens it, another collects what it held.
class TournamentRewardController : public UIPopupBase {
public:
    using Callback = std::function<void(bool isError)>;  // once, when the popup is gone or couldn't open
    static constexpr bool clickSound = false;

    static void createAndPopup(const std::string& path, const TournamentActivity& event, Callback callback,
                               Vec3 worldPos);
    void Open(const TournamentActivity& event, Callback callback, Vec3 worldPos);
    void DestroySelf() override;

private:
    Flow<> arrive(Vec3 worldPos);
    Flow<> claimOnTap();
    static Flow<> claim(Ref<TournamentRewardController> popup, ActivityRef<TournamentActivity> event);
    Flow<> present(Items items);

    Field<GiftBoxOpening> giftBox{this, "giftBox"};
    ActivityRef<TournamentActivity> _activity;
    Callback closeCallback;
    bool isError = false;
};

// Claims the prize of the final rank. It stays until that is paid or refused.
class TournamentFinalClaimPopup : public UIPopupBase {
protected:
    void Open(const TournamentActivity& event);
    void onClickCollect();

private:
    static Flow<> claim(Ref<TournamentFinalClaimPopup> popup, ActivityRef<TournamentActivity> event);

    ActivityRef<TournamentActivity> activity;
    bool onceFlag = false;  // a claim is under way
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
    Action clickCollect{this, "onClickCollect", [this] { onClickCollect(); }};
};
