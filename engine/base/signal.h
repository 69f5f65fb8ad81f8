#pragma once

#include <functional>
#include <memory>
#include <utility>
#include <vector>

#include "engine/base/entity.h"

// A list of listeners, each belonging to an owner and silent once the owner is gone.
// A call works on the list as it stood when the call began.
template <class... Args>
class Signal {
public:
    void listen(const Owner& owner, std::function<void(Args...)> call) {
        std::erase_if(own(), [](const Listener& l) { return !l.line.holds(); });
        own().push_back({owner, std::move(call)});
    }

    // Removes every listener of this owner.
    void unlisten(const Entity& owner) {
        std::erase_if(own(), [&](const Listener& l) { return l.line.owner() == &owner; });
    }

    void clear() { listeners_ = nullptr; }
    bool empty() const { return !listeners_ || listeners_->empty(); }

    void operator()(Args... args) {
        auto current = listeners_;
        if (!current) return;
        for (Listener& listener : *current)
            if (listener.line.holds()) listener.call(args...);
    }

private:
    struct Listener {
        Lifeline line;
        std::function<void(Args...)> call;
    };

    // The list to change: another one while a call works on the last.
    std::vector<Listener>& own() {
        if (!listeners_) listeners_ = std::make_shared<std::vector<Listener>>();
        else if (listeners_.use_count() > 1)
            listeners_ = std::make_shared<std::vector<Listener>>(*listeners_);
        return *listeners_;
    }

    std::shared_ptr<std::vector<Listener>> listeners_;
};
