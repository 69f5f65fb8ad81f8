#pragma once

#include <vector>

// Something that happens in one subject and concerns others, which it doesn't name:
//
//   using AtPurchase = Occasion<struct Purchase, Player&, const Product&>;    in the store's header
//   AtPurchase::run(player, product);                                         in the store's route
//   const AtPurchase passAtPurchase{[](Player&, const Product&) { ... }};     in each subject's file
//
// None of those that take part may count on running before another.
template <class Name, class... Args>
class Occasion {
public:
    using Action = void (*)(Args...);

    explicit Occasion(Action action) { actions().push_back(action); }

    static void run(Args... args) {
        for (Action action : actions()) action(args...);
    }

private:
    static std::vector<Action>& actions() {
        static std::vector<Action> all;
        return all;
    }
};
