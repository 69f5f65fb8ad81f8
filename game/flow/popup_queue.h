#pragma once

#include <functional>
#include <memory>

#include "game/flow/popup_order.h"

// Walks the steps of one queue, each in its turn (popup_turn.h). A step that passes costs no frame.
class PopupQueue : public Entity {
public:
    struct Calls {
        std::function<void()> afterSteps;  // however they end, before the end actions
        std::function<void()> afterAll;    // unless a step has stopped the queue
    };

    explicit PopupQueue(const CheckSteps& order) : order_(order) {}

    void start(CheckRun run = {}, Calls calls = {});  // ends the run that is under way
    void skipStep();                                  // ends the wait of the current one
    bool isRunning() const { return walking_.isRunning(); }

private:
    Flow<> walk(std::shared_ptr<CheckRun> run, Calls calls, int number);
    Flow<Then> play(CheckStep step, std::shared_ptr<CheckRun> run, int number);

    const CheckSteps& order_;
    int runs_ = 0;
    Routine walking_, playing_;
    Later<Then> outcome_;
};
