#pragma once

#include <mutex>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// What a test has told a server to do wrong, by the ending of the route or path. Any thread.
template <class Fault>
class Faults {
public:
    void plan(Fault fault, std::string ending, int times) {
        std::lock_guard guard(lock_);
        planned_.push_back({std::move(fault), std::move(ending), times});
    }

    std::optional<Fault> next(std::string_view name) {
        std::lock_guard guard(lock_);
        for (Planned& plan : planned_)
            if (plan.times > 0 && name.ends_with(plan.ending)) {
                --plan.times;
                return plan.fault;
            }
        return {};
    }

private:
    struct Planned {
        Fault fault;
        std::string ending;
        int times;
    };
    std::mutex lock_;
    std::vector<Planned> planned_;
};
