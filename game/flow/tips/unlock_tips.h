#pragma once

#include "engine/widgets/widgets.h"
#include "game/ui/ui_popup_base.h"

// The popups that announce, once each, what a new island brings. Their steps stand in unlock_checks.cpp.

// Holding the spin button spins on.
class UnlockAutoSpinPopup : public UIPopupBase {
private:
    void OnClose();
    Action closeTap{this, "OnClose", [this] { OnClose(); }};
};

// The bet can be raised.
class BetTipsController : public UIPopupBase {
public:
    void Open();
};

// Shows the fourth shield where the top bar keeps it.
class MoreShieldTipController : public UIPopupBase {
public:
    static constexpr int shieldCount = 4;
    void Open();

private:
    Field<Object> rootNode{this, "rootNode"};
    Field<Text> desLabel{this, "desLabel"};
    Action closeTap{this, "onClose", [this] { onClose(); }};
    void onClose();
    bool canClose = false;  // not in its first second
};

// The first egg is there.
class PetUnlockController : public UIPopupBase {
public:
    void Open();
};

// What the best equipment chest held before an island and holds from there on. Its button leads to the store.
class EquipChestUpgradeGuideController : public UIPopupBase {
public:
    static std::string guideKey(int upgradeIsland);
    void Open(int upgradeIsland);

private:
    void onClick();

    Fields<Image> currentImageList{this, "currentImageList"};
    Fields<Image> nextImageList{this, "nextImageList"};
    Action storeTap{this, "onClick", [this] { onClick(); }};
    int _upgradeIsland = 0;
};
