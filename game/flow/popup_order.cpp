/*
 * Keeps a table of steps for each popup queue, with one place for each value of its enum below
 * Count. PopupCheck objects fill the tables through add as they are constructed, and missing lists
 * the places that stayed empty. closed turns the closing of a popup into something that a step can
 * await.
 */
#include "game/flow/popup_order.h"

#include <fmt/format.h>

#include <cstdlib>

#include "game/ui/ui_base.h"

template <class Check>
static CheckSteps& stepsOfQueue(std::string_view name) {
    // Built at the first call, so the table exists even for a PopupCheck that another source file
    // constructs earlier. Its places start out null.
    static CheckSteps queue{name, static_cast<std::size_t>(Check::End),
                            std::vector<CheckStep>(static_cast<std::size_t>(Check::Count))};
    return queue;
}

CheckSteps& CheckSteps::of(LoginCheck) { return stepsOfQueue<LoginCheck>("login"); }
CheckSteps& CheckSteps::of(AfterRaidCheck) { return stepsOfQueue<AfterRaidCheck>("after raid"); }
CheckSteps& CheckSteps::of(NewIslandCheck) { return stepsOfQueue<NewIslandCheck>("new island"); }
CheckSteps& CheckSteps::of(LackSpinCheck) { return stepsOfQueue<LackSpinCheck>("lack of spins"); }
CheckSteps& CheckSteps::of(LackCoinCheck) { return stepsOfQueue<LackCoinCheck>("lack of coins"); }
CheckSteps& CheckSteps::of(AfterGuideCheck) { return stepsOfQueue<AfterGuideCheck>("after guide"); }
CheckSteps& CheckSteps::of(ReturnCheck) { return stepsOfQueue<ReturnCheck>("return"); }

void CheckSteps::add(std::size_t place, CheckStep step) {
    // The new step is stored at once and the former one comes back: null means that the place was
    // free. A place beyond the table makes at throw.
    if (!std::exchange(steps.at(place), step)) return;
    fmt::print(stderr, "Two popup steps are registered for {} {}\n", name,
               place + 1);  // before there is a log
    std::abort();
}

std::vector<std::string> CheckSteps::missing() {
    std::vector<std::string> places;
    // The argument of of only picks the queue by its type. Places are counted from 1, so
    // LoginCheck::CompensateReward, whose value is 2, is listed as "login 3".
    for (const CheckSteps* queue :
         {&of(LoginCheck{}), &of(AfterRaidCheck{}), &of(NewIslandCheck{}), &of(LackSpinCheck{}),
          &of(LackCoinCheck{}), &of(AfterGuideCheck{}), &of(ReturnCheck{})})
        for (std::size_t place = 0; place < queue->steps.size(); ++place)
            if (!queue->steps[place]) places.push_back(fmt::format("{} {}", queue->name, place + 1));
    return places;
}

Later<bool> closed(const Ref<UIBase>& popup) {
    const Later<bool> done;
    // The listener holds its own copy of done, so the result still arrives after this function has
    // returned.
    if (popup) popup->onClosed.listen(nobody, [done] { done.set(true); });
    else done.set(false);
    return done;
}
