#pragma once

#include <deque>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "game/core/singleton.h"
#include "game/net/messages/message.h"
#include "game/net/pomelo/client.h"

// Who logs in. The device id goes with every login; what a player doesn't have stays empty.
struct Credentials {
    std::string fbToken, fbId, appleId;
    std::string fbName, fbFullName, email;
    std::string oldUid, oldFbId;  // of the player who was here before
};

// The one place through which the game talks to its server. Features ask through `request` (request.h).
class NetManager : public SingletonPersistent<NetManager> {
public:
    enum class TimeoutReason { Timeout, NotConnected, NotLogin };
    using Handler = std::function<void(Shared<S2C>)>;
    using Outcome = std::function<void(Shared<S2C> reply, TimeoutReason whyNone)>;

    // Connects anew and sends the login request. It has no time-out: whoever logs in keeps a timer.
    void Login(const Credentials& credentials, bool isReconnect, Handler onLogin);
    void Disconnect();
    void TestDisconnectByPeer();  // for testers: as if the server had closed the connection

    // Where `Login` connects: the options "server", or "server.alternate" once the player has turned to that.
    struct Address {
        std::string host;
        int port = 0;
        pomelo::ConnectionOptions options;
    };
    static Address GetServerHostAndPort();
    static std::string getServerHost();  // of the testers

    // Of the present connection only.
    void RegisterNetWorkStateChangedEvent(const Owner& owner,
                                          std::function<void(pomelo::NetWorkState)> listener);
    void UnregisterNetWorkStateChangedEvent(const Entity& owner);

    // What every request is made of. `done` runs once and never within this call, with the reply or with the
    // reason why there is none. Without a time-out it waits as long as the connection stands.
    // A server may also push the reply, under the name `s2cName`: the oldest request that it answers takes it.
    void Send(const C2S& c2s, const std::string& s2cName, std::optional<double> timeoutSec, Outcome done);

    // `Send` for patch scripts, which listen by name: both callbacks run only while a handler is registered under
    // `s2cName`, and the reply is of whatever class the server says. Without `onTimeout` there is no
    // time-out.
    void Request(const C2S& c2s, const std::string& s2cName, Handler onResponse,
                 std::function<void(TimeoutReason)> onTimeout = {}, double timeoutSec = 10);
    void Notify(const C2S& c2s);  // has no reply, and is dropped when it can't go out

    // Handlers get what the server pushes under that name, unless it answers a request, in the order of their
    // registration.
    void RegisterS2C(const std::string& name, const Owner& owner, Handler handler);
    void UnregisterS2C(const std::string& name, const Entity& owner);  // the last one of this owner
    void OnReceivePush(const Json& json);
    static Shared<S2C> ParseProtocol(const Json& json);  // none, and a report, when its "type" is unknown

    static void showTimeOutPop(TimeoutReason reason, std::function<void()> yesCallback = {});
    static std::string timeOutText(TimeoutReason reason);

    void LogConnectServer(int step, std::string_view extraInfo = {});
    void LogPomelo(int step, std::string_view extraInfo);

    void destroyed() override { Disconnect(); }

    std::string scriptMd5;  // of the patch script that the login reply names

private:
    struct Registration {
        Lifeline line;
        Handler handler;
    };
    struct OpenRequest {
        std::string s2cName;
        Json asked;
        Outcome done;  // empty once it has run

        void end(Shared<S2C> reply, TimeoutReason whyNone);
    };

    void sendLogin(const Credentials& credentials, bool isReconnect, Handler onLogin);
    std::optional<TimeoutReason> refusal(std::string_view operation, const C2S& c2s) const;
    bool isRegistered(const std::string& name) const;
    bool repeatsResponse(const Json& push);
    bool answersRequest(const Shared<S2C>& push);

    std::shared_ptr<pomelo::PomeloClient> _pomelo;
    std::map<std::string, std::vector<Registration>> _s2cActionDict;
    std::vector<std::shared_ptr<OpenRequest>> _openRequests;  // of the present connection, the oldest first
    std::deque<std::size_t> _responses;                       // hashes of the latest ones
};
