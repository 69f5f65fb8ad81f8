#pragma once

#include <functional>
#include <utility>
#include <vector>

#include "engine/motion/flow.h"

class UIBase;

// What opens unasked comes one at a time: popups, tutorials and adverts wait for their turn here, until none of them
// is in the way, nor anything that the player has opened. What the player taps opens at once, and so does what a
// screen opens over itself on purpose.
//
//   openInTurn(*this, [event] { event->showRanking(); }, Moment::AtRest);
//
//   const Turn turn = co_await nextTurn(*this);  // in a flow that shows several things in a row
//
// For a popup, or a part of one, it's enough that nothing lies above that popup. What a step of a queue awaits has the
// step's turn already, and doesn't ask for one.
enum class Moment {
    OverAll,  // at once over what the player has opened, or on a voyage; else when no spin is under way
    AnyMode,  // wherever the player is now: for what belongs to that mode of the game
    AtHome,   // at the player's own slot or island
    AtRest,   // there, with no spin under way and no auto spin
};

// While one lives, nobody else gets theirs. Made directly, it doesn't wait: the game itself goes on by a flow.
class Turn {
public:
    Turn() { ++taken_; }
    Turn(Turn&& other) noexcept : counts_(std::exchange(other.counts_, false)) {}
    Turn& operator=(Turn&& other) noexcept {
        std::swap(counts_, other.counts_);
        return *this;
    }
    ~Turn() { taken_ -= counts_; }

    static bool isTaken() { return taken_ > 0; }

private:
    static inline int taken_ = 0;
    bool counts_ = true;
};

// For what follows a flight or a popup: waits until nothing lies on top that has been opened since.
std::vector<Ref<UIBase>> openScreens();
Flow<> untilUncovered(std::vector<Ref<UIBase>> before);
// For who has had the turn for a while, as when the server was asked: a tap may have opened something.
Flow<> untilNothingIsOpen();

Flow<Turn> nextTurn(Owner asker, Moment moment = Moment::AtHome);

// Never, when the asker is gone by then.
void openInTurn(const Owner& asker, std::function<void()> open, Moment moment = Moment::AtHome);
