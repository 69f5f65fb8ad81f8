#pragma once

#include <string>
#include <vector>

// What the phone shows while the game is closed.
namespace Notifications {

struct Channel {
    std::string id, name, description;
};
void registerChannel(const Channel& channel);

struct Notification {
    std::string channel, title, text;
    int seconds = 0;  // from now until it shows
};
void schedule(const Notification& notification);
void cancelAll();

// Here nothing shows; what was scheduled can be looked at.
const std::vector<Notification>& scheduled();

}  // namespace Notifications
