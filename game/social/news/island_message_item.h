#pragma once

#include <cstdint>

#include "engine/widgets/widgets.h"
#include "game/hud/widgets/avatar_name_controller.h"

struct IslandMessage;

// Who did what to the player's island.
class IslandMessageItem : public Component {
public:
    virtual void Init(const IslandMessage& msg);

    Field<AvatarNameController> player{this, "player"};
    Field<Text> infoText{this, "infoText"};

private:
    OptionalField<Text> timeText{this, "timeText"};
    Field<Object> attackIcon{this, "attackIcon"}, shieldIcon{this, "shieldIcon"}, raidIcon{this, "raidIcon"};
    Field<Object> friendIcon{this, "friendIcon"}, petIcon{this, "petIcon"};
};

// A raid whose coins an ad brings back.
class IslandMessageAdItem : public IslandMessageItem {
public:
    void Init(const IslandMessage& msg) override;
    Signal<> onReturned;

private:
    void watchAd();

    Field<Text> coinLabel{this, "coinLabel"};
    Action onWatchAd{this, "onWatchAd", [this] { watchAd(); }};
    std::int64_t raidCoins = 0;  // rounded, as they show
};
