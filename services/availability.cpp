/*
 * Answers from a single option, through a timer of no delay that is bound to the owner.
 */
#include "services/availability.h"

#include "engine/base/settings.h"
#include "engine/world/timer.h"

void checkServices(const Owner& owner, std::function<void(bool, std::string)> answer) {
    after(owner, 0, [answer = std::move(answer)] {
        const bool available = Options::flag("services.available");
        answer(available, available ? "Available" : "UnavailableMissing");
    });
}
