/*
 * Keeps a list of callbacks for each login step and runs a range of steps in enum order, both ends
 * included. Within a step they run in the order of registration.
 */
#include "game/core/login_order.h"

#include <array>
#include <functional>
#include <vector>

static auto& takers() {
    using Takers = std::vector<std::function<void(const S2CLogin&, bool)>>;
    // Built on first use, so AtLogin objects in other source files can register during static
    // initialisation, whichever file comes first.
    static std::array<Takers, static_cast<std::size_t>(LoginStep::Count)> takers;
    return takers;
}

AtLogin::AtLogin(LoginStep step, TakeEach take) { takers()[static_cast<std::size_t>(step)].push_back(take); }

AtLogin::AtLogin(LoginStep step, Take take) {
    takers()[static_cast<std::size_t>(step)].push_back([take](const S2CLogin& reply, bool) { take(reply); });
}

void AtLogin::run(LoginStep first, LoginStep last, const S2CLogin& reply, bool isReconnect) {
    for (auto step = static_cast<std::size_t>(first); step <= static_cast<std::size_t>(last); ++step)
        for (const auto& take : takers()[step]) take(reply, isReconnect);
}
