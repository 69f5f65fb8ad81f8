#pragma once

#include <functional>

#include "engine/widgets/widgets.h"
#include "game/ui/ui_base.h"

// Says for a moment by how much the new bet multiplies all wins. Its template's clip ends with "onClose".
class BetChangeController : public UIPanelBase {
public:
    static void createAndPopup(int bet, std::function<void()> closeCallback);
    void Open(int bet, std::function<void()> callback);

private:
    void onClose();

    Field<Text> betLabel{this, "betLabel"};
    Action clipOver{this, "onClose", [this] { onClose(); }};
    std::function<void()> closeCallback;  // not for one that the next bet replaces
};

// Says for a moment, beside the super bet's marker, how high the player can bet now.
class SuperBetShowController : public UIPanelBase {
public:
    static void createAndPopup(Vec3 markerPosition);
    void Open(Vec3 markerPosition);

private:
    Field<Text> contentLabel{this, "contentLabel"};
    Action clipOver{this, "onClose", [this] { Close(); }};
};
