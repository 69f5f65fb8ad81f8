#pragma once

#include <algorithm>
#include <functional>
#include <vector>

#include "engine/entity.h"

// A list of listeners, each belonging to an owner and silent once the owner is gone.
// A call works on the list as it stood when the call began.
template <class... Args>
class Signal {
public:
    void listen(const Owner& owner, std::function<void(Args...)> call) {
        listeners_.push_back({Lifeline(owner), std::move(call)});
    }

    // Removes every listener of this owner.
    void unlisten(const Entity& owner) {
        std::erase_if(listeners_, [&](const Listener& l) { return l.line.owner() == &owner; });
    }

    void clear() { listeners_.clear(); }
    bool empty() const { return listeners_.empty(); }

    void operator()(Args... args) {
        std::erase_if(listeners_, [](const Listener& l) { return !l.line.holds(); });
        auto current = listeners_;
        for (auto& listener : current)
            if (listener.line.holds()) listener.call(args...);
    }

private:
    struct Listener {
        Lifeline line;
        std::function<void(Args...)> call;
    };
    std::vector<Listener> listeners_;
};
