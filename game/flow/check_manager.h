#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/base/signal.h"
#include "game/core/singleton.h"
#include "game/data/on_the_way.h"
#include "game/flow/popup_queue.h"

struct Reward;

// Shows the popups that are due at certain moments of the game, a queue for each moment: see popup_order.h.
class CheckManager : public Singleton<CheckManager> {
public:
    using Callback = std::function<void()>;
    CheckManager();

    void showAfterLoginPop(Callback callback);  // calls back once, when the game is the player's again
    bool isCheckingAfterLogin() const { return loginCheckQueue.isRunning(); }
    void showAfterRaidPop();  // also after an attack; ends with "SlotItemAnimEnd"
    void showSwitchIslandPopup();
    void showLackSpinTips(Callback callback);  // not called when the tutorial takes over
    void showLackCoinTips(std::int64_t price, std::string type, int buildingIndex, int buildingLevel);
    bool showAfterGuideReward();
    void showReturnMainScenePop(SceneType prevSceneType);

    // The island master's prize waits here for the queue of the new island.
    void setNewIslandReward(std::shared_ptr<Reward> reward);
    std::shared_ptr<Reward> takeNewIslandReward();

    // Single checks
    void cacheBindFBReward();  // in place of the login's queue, during the tutorial
    void checkPopCardGroup();  // when the album has closed: on one day, once at most
    void checkPetDefenseInSlot(bool checkSlotIdle, Callback callback = {});
    Signal<> battlePassShowValueChanged;  // a good moment for the pass to show its new points

    // Of these two requests the player sees only one in a run of the game.
    bool _isPopedLikedUs = false, _isPopedRatedUs = false;

private:
    void onCheckNextLoginPopup() { loginCheckQueue.skipStep(); }
    void OnCheckNextTip() { lackSpinTipQueue.skipStep(); }

    PopupQueue loginCheckQueue{CheckSteps::of(LoginCheck{})};
    PopupQueue afterRaidCheckQueue{CheckSteps::of(AfterRaidCheck{})};
    PopupQueue newIslandCheckQueue{CheckSteps::of(NewIslandCheck{})};
    PopupQueue lackSpinTipQueue{CheckSteps::of(LackSpinCheck{})};
    PopupQueue lackCoinTipQueue{CheckSteps::of(LackCoinCheck{})};
    PopupQueue afterGuideCheckQueue{CheckSteps::of(AfterGuideCheck{})};
    PopupQueue returnMainSceneCheckQueue{CheckSteps::of(ReturnCheck{})};
    std::shared_ptr<Reward> _islandMasterReward;
    std::unique_ptr<OnTheWay> _bookedReward;
};
