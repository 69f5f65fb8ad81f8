#pragma once

#include "game/activities/activity_base.h"

// The event in which a token turns a wheel of twelve prizes. Each is won once; the emptied wheel comes back a level
// higher. What is won waits on the server until the player leaves the wheel, or logs in again.
class TokenWheelActivity : public ActivityBase {
public:
    static constexpr int gridCount = 12;

    static TokenWheelActivity* getTokenWheelActivity();  // the open one

    // For the daily wheel's entrance: the open event's wheel, and while none is open a locked one.
    static bool hasWheelToShow();
    static void openOrPreview();

    void onInit(const Json& config) override;
    void onEntranceClicked() override;
    bool showRedDot() const override { return true; }
    Ref<Sprite> getRewardIcon(ItemType type, bool isBig, int itemId) const override;
    Ref<Sprite> getEntranceSprite() const { return getSpriteByName(activityName + "_entrance"); }

    void openTokenWheelScene(Callback callback = {});  // calls back when it has closed
    void showTipPop() const;
    std::string getInfoPop() const { return getViewPath("InfoPopup"); }

    const Items& getWheelItems() const { return _wheelItems; }
    Shared<Item> getWheelItemByIndex(int index) const;  // none for an empty slot
    void updateWheelItems(Items items) { _wheelItems = std::move(items); }
    int getLevelCount() const { return _levelCount; }

    int getLastIndex() const;
    int getActivitySpinCount() const;
    bool indexUsed(int index) const;
    int getTokenLevel() const;  // from 0

    static std::string claimReasonOf(const ActivityBase& event);  // under which its prizes are credited

private:
    Items getAllRewards() const override { return _wheelItems; }

    Items _wheelItems;  // by slot
    int _levelCount = 0;
};
