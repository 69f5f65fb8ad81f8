#include "game/core/login_order.h"

#include <array>
#include <vector>

static auto& takers() {
    static std::array<std::vector<AtLogin::Take>, static_cast<std::size_t>(LoginStep::Count)> takers;
    return takers;
}

AtLogin::AtLogin(LoginStep step, Take take) { takers()[static_cast<std::size_t>(step)].push_back(take); }

void AtLogin::run(LoginStep first, LoginStep last, const S2CLogin& reply) {
    for (auto step = static_cast<std::size_t>(first); step <= static_cast<std::size_t>(last); ++step)
        for (Take take : takers()[step]) take(reply);
}
