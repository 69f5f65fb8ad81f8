/*
 * Talks to the game server over one pomelo connection at a time and brings what arrives to whoever
 * waits for it. Login replaces the client and then goes on in callbacks: connection, handshake,
 * login request. Outgoing messages pass `refusal` first. A reply may come as the response to a
 * request or as a push, and a timer may beat both; all of them end the same OpenRequest, whose
 * `done` is emptied by the first, so the later ones do nothing. Pushes that answer no request go
 * to the handlers registered by name.
 */
#include "game/net/net_manager.h"

#include <algorithm>

#include "engine/base/log.h"
#include "engine/base/settings.h"
#include "game/analytics/ab_test_manager.h"
#include "game/analytics/error_log_type.h"
#include "game/analytics/log_manager.h"
#include "game/core/constants.h"
#include "game/core/device_helper.h"
#include "game/core/release_order.h"
#include "game/data/local_storage.h"
#include "game/login/login_manager.h"
#include "game/net/messages/login.h"
#include "game/net/net_error_code.h"
#include "game/ui/locale/locale_manager.h"
#include "game/ui/notice_controller.h"

namespace {

const ReleasedAtRestart netAtRestart{ReleaseStep::Net, NetManager::DestroySelf};

// What would let its reader log in as the player, or have their purchase, stays out of logs and reports.
Json withoutSecrets(Json json) {
    // Works on its own copy, so the message that is sent keeps these fields.
    constexpr std::string_view secrets[] = {"fbToken", "appleToken", "token", "receipt", "signature"};
    if (json.is_object()) {
        for (std::string_view secret : secrets) json.erase(secret);
        // Ids are cut short instead of erased, so that log entries of one device can still be
        // matched.
        for (std::string_view login : {"udid", "appleId"})
            if (const Str id = as<Str>(member(json, login)); !id.empty())
                json[login] = DeviceHelper::shortened(id);
    }
    // Goes down into objects and arrays alike, so a token nested in a list is erased too.
    if (json.is_structured())
        for (Json& value : json) value = withoutSecrets(std::move(value));
    return json;
}

// Devices spread over the ports, and each keeps its own from run to run.
int portOfDevice(const List<std::int32_t>& ports) {
    // Also keeps the modulo below from dividing by zero.
    if (ports.empty()) return 0;
    // The product wraps at 32 bits, as the hash requires. The id "a" gives 3826002220, which
    // modulo 4 is 0: the first of four ports. A change in the length or order of the list moves
    // devices to other ports.
    std::uint32_t hash = 2166136261;  // FNV-1a
    for (unsigned char letter : DeviceHelper::Instance().GetUDID()) hash = (hash ^ letter) * 16777619;
    return ports[hash % ports.size()];
}

void reportUnrecognized(const std::string& what, std::string_view customKey = {}) {
    LogManager::Instance().logError(ErrorLogType::PROTOCOL_ERROR, "Unrecognized protocol: " + what,
                                    customKey);
}

// Takes out one entry even if equal ones exist: two identical responses can each cancel one push.
bool removeOne(std::deque<std::size_t>& list, std::size_t value) {
    const auto found = std::ranges::find(list, value);
    if (found == list.end()) return false;
    list.erase(found);
    return true;
}

}  // namespace

// The host falls back to the local machine. The list of ports is read only when the single port is
// missing or 0, and the pinned certificate's options are filled in only for the alternate host.
NetManager::Address NetManager::GetServerHostAndPort() {
    // The choice outlasts the run, so it counts only where there is another host to turn to.
    const bool alternate = LocalStorage::GetBool(LocalStorage::Key::UseAlternateHost, false, false) &&
                           !Options::text("server.alternate.host").empty();
    const std::string server = alternate ? "server.alternate." : "server.";

    Address address{Options::text(server + "host"), static_cast<int>(Options::number(server + "port"))};
    if (address.host.empty()) address.host = "127.0.0.1";
    if (address.port == 0)
        address.port = portOfDevice(as<List<std::int32_t>>(Options::get(server + "ports")));
    if (alternate)
        address.options = {true, Options::text(server + "thumbprint"), Options::text(server + "targetHost")};
    return address;
}

std::string NetManager::getServerHost() { return Options::text("server.testersHost"); }

// The old client goes first, so its open requests and listeners can't mix with the new connection.
// The exception listener is added before InitClient in order to hear failures to connect.
void NetManager::Login(const Credentials& credentials, bool isReconnect, Handler onLogin) {
    const Address address = GetServerHostAndPort();
    Disconnect();
    _pomelo = std::make_shared<pomelo::PomeloClient>(Options::text("server.clientType"));
    _pomelo->OnExceptionEvent.listen(*this, [this](int code, std::string text) { LogPomelo(code, text); });
    LoginManager::Instance().RegisterNetWork();

    // The callbacks are built from the last to the first, as each captures the next. At run time
    // the logged steps are 10 before connecting, 20 once the connection stands and 30 once the
    // handshake is accepted.
    auto onHandshake = [this, credentials, isReconnect, onLogin](const Json&) {
        LogConnectServer(30);
        logInfo("_pomelo.connect callback.");
        sendLogin(credentials, isReconnect, onLogin);
    };
    auto onConnected = [this, onHandshake] {
        LogConnectServer(20);
        logInfo("_pomelo.initClient callback.");
        _pomelo->connect(onHandshake);
    };
    logInfo("Connecting to connector server: {}:{}", address.host, address.port);
    LogConnectServer(10);
    _pomelo->InitClient(address.host, address.port, onConnected, address.options);
    // Can follow InitClient, because pushes are only read in the fixed steps that begin after the
    // handshake is started.
    _pomelo->on("onProtocol", *this, [this](const Json& json) { OnReceivePush(json); });
}

void NetManager::sendLogin(const Credentials& credentials, bool isReconnect, Handler onLogin) {
    C2SLogin login;
    login.udid = DeviceHelper::Instance().GetUDID();
    login.platform = DeviceHelper::Instance().getPlatformType();
    login.appVersion = Constants::AppVersion;
    login.reconnect = isReconnect;
    login.abtest = ABTestManager::Instance().getServerGroup();
    login.fbToken = credentials.fbToken;
    login.fbId = credentials.fbId;
    login.appleId = credentials.appleId;
    login.fbName = credentials.fbName;
    login.fbFullName = credentials.fbFullName;
    login.email = credentials.email;
    login.oldUid = credentials.oldUid;
    login.oldFbId = credentials.oldFbId;
    // `onLogin` hears of a reply only. If the request is refused, the outcome has no reply and
    // nothing is called.
    Send(login, S2CLogin::Type(), std::nullopt, [this, onLogin](Shared<S2C> reply, TimeoutReason) {
        // Stored before `onLogin` runs, so that it can already read the new value. A reply without
        // the field leaves the earlier one.
        if (auto* login = dynamic_cast<const S2CLogin*>(reply.get()); login && !login->luaMd5.missing())
            scriptMd5 = login->luaMd5;
        if (reply && onLogin) onLogin(std::move(reply));
    });
}

void NetManager::Disconnect() {
    // Requests with a time-out still end when it is due, since their timers hold them too. Those
    // without one are dropped, and their `done` never runs.
    _openRequests.clear();
    // The member is empty before the client closes, so code reached from here sees no connection.
    // Clearing the subscribers first also silences state changes that are posted but not yet
    // delivered.
    if (auto client = std::exchange(_pomelo, nullptr)) {
        client->ClearEventSubscribers();
        client->disconnect();
    }
}

void NetManager::TestDisconnectByPeer() {
    if (_pomelo) _pomelo->TestDisconnectByPeer();
}

void NetManager::RegisterNetWorkStateChangedEvent(const Owner& owner,
                                                  std::function<void(pomelo::NetWorkState)> listener) {
    if (_pomelo) _pomelo->NetWorkStateChangedEvent.listen(owner, std::move(listener));
}

void NetManager::UnregisterNetWorkStateChangedEvent(const Entity& owner) {
    if (_pomelo) _pomelo->NetWorkStateChangedEvent.unlisten(owner);
}

// Logs the message, and says why it can't go out now.
std::optional<NetManager::TimeoutReason> NetManager::refusal(std::string_view operation,
                                                             const C2S& c2s) const {
    // Three separate conditions: what the login manager says of the connection, whether the player
    // is logged in, and whether the handshake is through. All are logged before any is judged, so
    // refused messages appear in the log as well.
    const bool connected = LoginManager::Instance().ConnectedToConnectorServer();
    const bool loggedIn = LoginManager::Instance().IsLogin();
    const bool accepted = _pomelo && _pomelo->IsConnect();
    logInfo("[NetManager] {}(): Route={}, proto={}, {}, {}, {}", operation, std::string(c2s.Route()),
            writeJson(withoutSecrets(c2s.ToJson())), connected, loggedIn, accepted);

    if (!connected) return TimeoutReason::NotConnected;
    // The login request is what makes the player logged in, so it alone may pass without that.
    if (!loggedIn && !dynamic_cast<const C2SLogin*>(&c2s)) return TimeoutReason::NotLogin;
    if (!accepted) return TimeoutReason::NotConnected;
    if (!c2s.allowed()) return TimeoutReason::NotLogin;
    return {};
}

void NetManager::OpenRequest::end(Shared<S2C> reply, TimeoutReason whyNone) {
    // Emptied before it runs: if the callback leads back here, or a timer fires later, there is
    // nothing left to run.
    if (const Outcome run = std::exchange(done, {})) run(std::move(reply), whyNone);
}

void NetManager::Send(const C2S& c2s, const std::string& s2cName, std::optional<double> timeoutSec,
                      Outcome done) {
    // Shared by the list, the timer and the response callback, so it lives until the last of them
    // lets go.
    const auto open = std::make_shared<OpenRequest>(s2cName, c2s.ToJson(), std::move(done));
    auto giveUpAfter = [&](double seconds, TimeoutReason reason) {
        after(*this, seconds, [open, reason] { open->end(nullptr, reason); });
    };
    // A delay of 0 instead of a direct call keeps the promise that `done` never runs within Send.
    // A refused request isn't listed, so no push can answer it.
    if (auto reason = refusal("Request", c2s)) return giveUpAfter(0, *reason);
    if (timeoutSec) giveUpAfter(*timeoutSec, TimeoutReason::Timeout);

    // Finished requests stay in the list until the next Send clears them out; searches skip them
    // by their empty `done`.
    std::erase_if(_openRequests, [](const auto& request) { return !request->done; });
    _openRequests.push_back(open);
    _pomelo->request(c2s.Route(), open->asked, [this, open](std::uint32_t, const Json& json) {
        // A push or the time-out came first. The response is then ignored, and its hash isn't
        // kept.
        if (!open->done) return;
        Shared<S2C> reply = ParseProtocol(json);
        // A response of unknown type doesn't end the request, which stays open for a push or its
        // time-out.
        if (!reply) return;
        constexpr double atOnce = 2;  // seconds
        // Remembers the content for two seconds, so that the same JSON arriving as a push in that
        // time is recognized as a repeat. After that, an equal push counts as news.
        const std::size_t said = _responses.emplace_back(std::hash<Json>()(json));
        after(*this, atOnce, [this, said] { removeOne(_responses, said); });
        open->end(std::move(reply), {});
    });
}

// Whoever listens by name hears what is pushed through a handler.

void NetManager::Request(const C2S& c2s, const std::string& s2cName, Handler onResponse,
                         std::function<void(TimeoutReason)> onTimeout, double timeoutSec) {
    // `s2cName` isn't handed to Send, so a push under that name goes to the handlers instead of
    // ending this request.
    Send(c2s, "", onTimeout ? std::optional(timeoutSec) : std::nullopt,
         [this, s2cName, onResponse, onTimeout](Shared<S2C> reply, TimeoutReason reason) {
             // Checked when the outcome is there, not when the request is sent: unregistering in
             // between silences both callbacks.
             if (!isRegistered(s2cName)) return;
             if (!reply && onTimeout) onTimeout(reason);
             if (reply && onResponse) onResponse(std::move(reply));
         });
}

void NetManager::Notify(const C2S& c2s) {
    if (!refusal("Notify", c2s)) _pomelo->notify(c2s.Route(), c2s.ToJson());
}

void NetManager::RegisterS2C(const std::string& name, const Owner& owner, Handler handler) {
    auto& registered = _s2cActionDict[name];
    // Entries whose owner is gone are cleared out here; until then `holds` keeps them from being
    // called.
    std::erase_if(registered, [](const Registration& one) { return !one.line.holds(); });
    registered.push_back({owner, std::move(handler)});
}

void NetManager::UnregisterS2C(const std::string& name, const Entity& owner) {
    auto& registered = _s2cActionDict[name];
    // Searches backwards. For owners A, B, A, removing A finds index 2; the base of a reverse
    // iterator lies one past its element, so the base of the next one is index 2 again, which is
    // erased.
    auto last = std::find_if(registered.rbegin(), registered.rend(),
                             [&](const Registration& one) { return one.line.owner() == &owner; });
    if (last != registered.rend()) registered.erase(std::next(last).base());
}

bool NetManager::isRegistered(const std::string& name) const {
    auto found = _s2cActionDict.find(name);
    return found != _s2cActionDict.end() &&
           std::ranges::any_of(found->second, [](const Registration& one) { return one.line.holds(); });
}

void NetManager::OnReceivePush(const Json& json) {
    Shared<S2C> push = ParseProtocol(json);
    // The order matters: a repeat must be dropped before it is offered to the open requests, or it
    // would end the next one of the same kind. It is consumed by the match, so a second equal push
    // passes.
    if (!push || repeatsResponse(json) || answersRequest(push)) return;
    // Loops over a copy, as handlers may register or unregister. `holds` is asked just before each
    // call, because an earlier handler may have ended a later one's owner.
    for (const Registration& one : std::vector(_s2cActionDict[push->type()]))
        if (one.line.holds() && one.handler) one.handler(push);
}

// A server may answer in both ways at once. Then the push counts neither here nor for the next request.
bool NetManager::repeatsResponse(const Json& push) { return removeOne(_responses, std::hash<Json>()(push)); }

bool NetManager::answersRequest(const Shared<S2C>& push) {
    if (!push->usable()) return false;
    // The copy keeps the request alive while its `done` runs, which may send anew or disconnect
    // and so change the list.
    for (const auto& request : std::vector(_openRequests)) {
        // With two open requests for the same type, the older one that the push fits takes it, and
        // the other waits for the next push.
        if (!request->done || request->s2cName != push->type() || !push->answers(request->asked)) continue;
        request->end(push, {});
        return true;
    }
    return false;
}

Shared<S2C> NetManager::ParseProtocol(const Json& json) {
    const std::string type = as<Str>(member(json, "type"));
    Shared<S2C> reply = S2C::Create(type);
    // An unknown type is reported by its name, which also serves as the report's key. Without a
    // type the whole message is reported, stripped of its secrets.
    if (reply) reply->Parse(json);
    else if (type.empty()) reportUnrecognized(writeJson(withoutSecrets(json)));
    else reportUnrecognized(type, type);
    return reply;
}

void NetManager::showTimeOutPop(TimeoutReason reason, std::function<void()> yesCallback) {
    NoticeController::Show("", timeOutText(reason), std::move(yesCallback));
}

std::string NetManager::timeOutText(TimeoutReason reason) {
    if (reason == TimeoutReason::NotConnected) return LocaleManager::L(EnumTextKey::error_popup_90001);
    if (reason == TimeoutReason::NotLogin) return LocaleManager::L(EnumTextKey::error_popup_no_internet);
    return NetErrorCode::getDescription(NetErrorCode::TimeOut::TIMEOUT);
}

void NetManager::LogConnectServer(int step, std::string_view extraInfo) {
    LogManager::Instance().LogConnectServer(step, extraInfo);
}

void NetManager::LogPomelo(int step, std::string_view extraInfo) {
    // The code becomes part of the error type, so failures are told apart by it: code 201 gives a
    // type that ends in "_201".
    LogManager::Instance().logError(fmt::format("{}_{}", ErrorLogType::POMELO_ERROR, step),
                                    fmt::format("step:{}, {}", step, extraInfo));
}
