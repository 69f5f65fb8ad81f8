#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/motion/flow.h"
#include "game/data/on_the_way.h"
#include "game/data/records/item.h"
#include "game/hud/effects/finish.h"
#include "game/ui/ui_popup_base.h"

struct Reward;

// What became of asking the server for a reward.
struct Claim {
    enum class Outcome { Paid, Refused, Unanswered } outcome = Outcome::Paid;
    std::string errorText;
    Items items;
    List<Shared<Reward>> cardPackRewards;  // of the sets that they complete
    bool showsDynamicCards = false;        // else the popup has added them itself
    std::function<void()> onNoticeRead;    // what a refusal sets right, in sight of the player

    // With the "items" and "cardPackRewards" of a reply that has them.
    template <class Answer>
    static Claim of(const Answer& answer) {
        if (!answer.succeeded()) return {answer ? Outcome::Refused : Outcome::Unanswered, answer.errorText()};
        Claim paid;
        if constexpr (requires { answer->items; }) paid.items = answer->items;
        if constexpr (requires { answer->cardPackRewards; }) paid.cardPackRewards = answer->cardPackRewards;
        return paid;
    }
};

// The base of the popups in which the player collects a reward. What the server has paid flies to the counters once,
// also when the popup is gone by then. After a time-out the player may collect again; who leaves instead still gets it:
// it is asked for until there is an answer. The back key doesn't close it.
class ClaimPopup : public UIPopupBase {
public:
    void DestroySelf() override;

protected:
    ClaimPopup() { backAlpha = 200; }

    void Open(std::string reason);  // under which the items are credited
    void holdPaid(Claim paid);      // for a popup that needn't ask: collected or not, this arrives

    void collect();                   // does nothing while a claim is under way
    void accept(Flow<Claim> answer);  // an answer that wasn't asked for

    // Asks the server and applies its records. It outlives the popup, so it holds all that it needs.
    using Ask = std::function<Flow<Claim>()>;
    virtual Ask claim();
    void expect(Ask claim) { expected_ = std::move(claim); }  // one that it makes itself, until that is answered

    virtual Flow<> present(Items paid);  // before they fly; hides the popup
    virtual Finish fly(const Claim& paid);
    virtual void rewardAnimOver(const Items&) { Close(); }

    // When the player has read why
    virtual void onRefused() { Close(); }
    virtual void onUnanswered() {}

    void closeAfterVoyage(const Items& paid);  // which a ticket among them starts

    std::string _reason;
    bool isError = false;  // the server has refused

private:
    static Flow<> pursue(Ask ask, Ref<ClaimPopup> popup, std::string reason, Shared<bool> isPaid);
    static Flow<> settle(Flow<Claim> asking, Ref<ClaimPopup> popup, std::string reason, Shared<bool> isPaid);
    Flow<> makeVoyage();

    Ask expected_;
    Claim held_;
    std::unique_ptr<OnTheWay> booked_;  // while it is held
    bool onceFlag = false;              // a claim is under way, or paid
    Routine pursuit_;
    Later<bool> again_;  // after a time-out: the player collects, or has left
    Shared<bool> isPaid_ = std::make_shared<bool>();
};
