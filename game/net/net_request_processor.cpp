/*
 * Keeps a message with its callbacks and sends it whenever Process is called. Each call runs a
 * flow of its own, which ends in `onResponse` or `onTimeout`. The first call also registers
 * `onResponse` for pushes under the reply's name, so before it nothing is heard.
 */
#include "game/net/net_request_processor.h"

std::unique_ptr<NetRequestProcessor> NetRequestProcessor::Create(Shared<C2S> c2s, OnTimeout onTimeout,
                                                                 std::string s2cName,
                                                                 NetManager::Handler onResponse,
                                                                 bool showNetWaiting, double timeoutDuration,
                                                                 bool spareLoading) {
    auto processor = std::make_unique<NetRequestProcessor>();
    processor->_c2s = std::move(c2s);
    processor->_s2cName = std::move(s2cName);
    processor->_onResponse = std::move(onResponse);
    processor->_onTimeout = std::move(onTimeout);
    processor->_options.timeout = timeoutDuration;
    // The order decides: if both flags are set, the next line wins and the spinner shows at once.
    if (spareLoading) processor->_options.spinner = Spinner::WhenSlow;
    if (showNetWaiting) processor->_options.spinner = Spinner::AtOnce;
    return processor;
}

void NetRequestProcessor::Process(Shared<C2S> newC2s) {
    if (!NetManager::InstanceExists() || !isAlive()) return;
    // The new message stays for later calls without an argument.
    if (newC2s) _c2s = std::move(newC2s);
    // Registered once only; otherwise each repeated request would add another call per push.
    if (!std::exchange(_registered, true)) NetManager::Instance().RegisterS2C(_s2cName, *this, _onResponse);
    if (_c2s) run(*this, exchange());
}

// On copies of the callbacks: a feature may drop its processor from within them.
Flow<> NetRequestProcessor::exchange() {
    const auto onResponse = _onResponse;
    const auto onTimeout = _onTimeout;
    const std::string s2cName = _s2cName;
    const Answer<S2C> answer = co_await request(*_c2s, s2cName, _options);
    if (answer && onResponse) onResponse(answer.reply);
    if (!answer && onTimeout) onTimeout(s2cName);
}
