#pragma once

#include <functional>
#include <string>

#include "engine/motion/flow.h"
#include "engine/widgets/widgets.h"
#include "game/island/result/loot.h"

// The sign that ends an attack or a raid: whom it hit and what it brought. Its OK leads out of the mode.
class AttackRaidResultController : public Component {
public:
    enum class Outcome { Hit, Blocked, Raid };

    // The loot is that of one unit of the bet.
    void Show(Outcome outcome, Loot loot, int bet, std::string targetName, std::function<void()> onResultOk);
    void Close(bool ok);

private:
    Flow<> Count();
    Flow<> FlyBoomIcon();
    void SetCoinNum(const Loot& loot);
    Loot finalLoot(bool withBoom) const;
    void OnResultShare();
    Flow<> Share();

    Field<Text> resultDescText1{this, "resultDescText1"};
    Field<Text> resultDescText2{this, "resultDescText2"};
    Field<Text> betText{this, "betText"};
    Field<Object> btnShare{this, "btnShare"};
    Field<Object> animNode{this, "animNode"};
    Setting<Ref<Template>> coinBoomIconPrefab{this, "coinBoomIconPrefab"};
    Action okTap{this, "OnResultOk", [this] { Close(true); }};
    Action shareTap{this, "OnResultShare", [this] { OnResultShare(); }};
    Action appeared{this, "onShowAnimOver", [this] { _appeared.set(true); }};

    Outcome _outcome = Outcome::Hit;
    Loot _loot;
    int _bet = 1;
    std::string _targetName;
    std::function<void()> _onResultOk;
    Later<bool> _appeared;
    Routine _counting, _sharing;
    Tween _coinTweener;
    bool _closing = false;
};
