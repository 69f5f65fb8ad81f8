#pragma once

#include <functional>

#include "engine/motion/flow.h"
#include "game/data/records/reward.h"
#include "game/flow/daily_bonus/daily_bonus_views.h"
#include "game/rewards/popups/claim_popup.h"

struct S2CClaimDailyBonus;
struct S2CGetDailyBonus;

// The calendar of seven days under its bar of milestones. A tap claims today's reward, and then a milestone that is
// due; both fly into the counters together.
class DailyBonusController : public ClaimPopup {
public:
    using Callback = std::function<void()>;

    static void createAndPopup();  // asks the server first; nothing shows without its answer
    // None, and no call back, for a calendar that can't be shown.
    static Ref<DailyBonusController> createAndPopup(const S2CGetDailyBonus& bonus, Callback callback = {});
    void Open(const S2CGetDailyBonus& bonus);

    void onClickCollect();
    void onClickTip();
    void onClickBox(std::size_t index);
    void onClickLeave();  // offered once the server has been silent

    static constexpr int MAX_DAY = 7;

private:
    enum class ClaimStatus { Idle, ClaimingToday, MilestoneWaits, ClaimingMilestone };
    bool isBusy() const {
        return claimStatus != ClaimStatus::Idle && claimStatus != ClaimStatus::MilestoneWaits;
    }

    void showDay(const S2CGetDailyBonus& bonus);
    void showCalendar(const S2CGetDailyBonus& bonus);
    bool isOfToday() const;
    void refreshExpire();
    Flow<> showNextDay();

    Flow<> claimNormalReward();
    void onClaimDailyBonus(const S2CClaimDailyBonus& reply);
    Flow<> showProgressAnim();
    Flow<> claimAccumulativeReward();
    Flow<> showGiftBoxAnim(int claimedDay, Items items);
    void showRewardAnim();
    Flow<> present(Items) override;
    Flow<> offerRetry(std::string text, ClaimStatus status);

    Field<Text> expireLabel{this, "expireLabel"};
    Field<Text> textLabel{this, "textLabel"};
    Field<Object> lightImage{this, "lightImage"};
    Fields<DailyBonusItemController> itemPrefab{this, "itemPrefab"};
    Field<DailyBonusTrack> track{this, "track"};
    Field<Object> tipButton{this, "tipButton"};
    Field<Image> markImage{this, "markImage"};
    Field<Object> effectNode{this, "effectNode"};
    Field<Object> btnLeave{this, "btnLeave"};

    Action collectTap{this, "onClickCollect", [this] { onClickCollect(); }};
    Action tipTap{this, "onClickTip", [this] { onClickTip(); }};
    Action leaveTap{this, "onClickLeave", [this] { onClickLeave(); }};
    Action boxTaps[4]{{this, "onClickBox1", [this] { onClickBox(0); }},
                      {this, "onClickBox2", [this] { onClickBox(1); }},
                      {this, "onClickBox3", [this] { onClickBox(2); }},
                      {this, "onClickBox4", [this] { onClickBox(3); }}};

    int dayCount = 1;
    bool todayClaimed = false;
    int shownDay = 0;  // UTC
    std::int64_t midnight = 0;
    Routine turningPage;     // to the next day
    bool clickFlag = false;  // the first second is over
    ClaimStatus claimStatus = ClaimStatus::Idle;
    bool hasStepAside = false;  // for the gift box
    Claim granted;
};
