#pragma once

#include <string>
#include <string_view>

#include "engine/base/signal.h"

// Messages that reach the phone while the game is closed.
namespace PushMessages {

extern Signal<std::string> onToken;    // the address under which a server can reach this phone
extern Signal<std::string> onMessage;  // who sent it

void start();  // the token comes soon after
void subscribe(std::string_view topic);

}  // namespace PushMessages
