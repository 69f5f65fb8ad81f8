#pragma once

#include <functional>
#include <string>
#include <string_view>

// The outside service that learns where players come from, by a few milestones. Each has a token that the
// service has issued.
namespace Attribution {

struct Milestone {
    std::string token;
    double revenue = 0;  // of a purchase
    std::string currency;
    std::string transactionId;
};

// `report` gets a line for the log whenever the service has something to tell.
void start(std::string_view appToken, std::function<void(std::string_view)> report);
void track(const Milestone& milestone);
std::string deviceId();  // empty until the service has given one

}  // namespace Attribution
