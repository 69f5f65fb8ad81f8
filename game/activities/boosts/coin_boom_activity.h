#pragma once

#include "game/activities/activity_base.h"

// While it is open, spins, attacks and raids pay more coins.
class CoinBoomActivity : public ActivityBase {
public:
    static CoinBoomActivity* getOpenCoinBoomActivity();

    int getBoomPercent() const { return boomPercent; }                 // on top of what is won
    const List<ItemType>& getBoomTypes() const { return boomTypes; }   // coins of the slot, attack, raid
    Ref<Sprite> getActivitySpriteByName(std::string_view name) const;  // its own look of the spin button

    void onInit(const Json& config) override;
    void onEntranceClicked() override;
    bool showRedDot() const override { return true; }

private:
    int boomPercent = 0;
    List<ItemType> boomTypes;
};
