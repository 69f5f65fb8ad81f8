/*
 * Records both calls in the sink and stands in for the token's arrival: start() sends the token
 * from the option through onToken in a later step, unless it is empty.
 */
#include "services/push_messages.h"

#include "engine/base/settings.h"
#include "engine/world/timer.h"
#include "services/sink.h"

Signal<std::string> PushMessages::onToken;
Signal<std::string> PushMessages::onMessage;

void PushMessages::start() {
    writeServiceCall("push_messages", "start");
    after(nobody, 0, [] {
        if (const std::string token = Options::text("services.pushToken"); !token.empty()) onToken(token);
    });
}

void PushMessages::subscribe(std::string_view topic) {
    writeServiceCall("push_messages", "subscribe", {{"topic", topic}});
}
