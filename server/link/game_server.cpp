/*
 * Runs the game's server on one listener thread and lets tests steer it from theirs. A connection
 * enters at `serve`, which does the TLS handshake if there is a certificate, and stays in `talk`,
 * which cuts what it reads into packages. `answer` finds the player by the id that the login left
 * in the session, asks the route, and sends the result through `reply`, where planned faults
 * strike. Public methods that touch the realm, the sessions or the history do so on the listener's
 * thread by `run` and wait for it, so these need no lock; the plans have their own.
 */
#include "server/link/game_server.h"

#include <atomic>
#include <deque>
#include <list>
#include <optional>

#include "engine/base/log.h"
#include "game/net/net_error_code.h"
#include "game/net/pomelo/message.h"
#include "game/net/pomelo/package.h"
#include "game/net/pomelo/wire.h"
#include "server/link/faults.h"
#include "server/link/session.h"
#include "server/route.h"
#include "server/tick.h"

#include <asio/ssl.hpp>

using namespace pomelo;
using asio::ip::tcp;

namespace {

constexpr std::size_t requestsKept = 1000;

// The type stands above the lowest bit, which stays 0; `answer` undoes the same shift when it
// reads. The id is the request's own, by which the client finds what was answered.
std::string response(std::uint32_t id, std::string_view body) {
    Encoder message;
    message.byte(MSG_RESPONSE << 1);
    message.varint(id);
    message.out += body;
    return PackageProtocol::encode(PKG_DATA, message.out);
}

std::string pushed(const Json& message) {
    Encoder out;
    out.byte(MSG_PUSH << 1);
    out.text("onProtocol");
    out.out += writeJson(message);
    return PackageProtocol::encode(PKG_DATA, out.out);
}

// Holds its session alive until the answer is sent or the server ends. Only `pass` counts the
// seconds down, never the clock.
struct DelayedAnswer {
    std::shared_ptr<Session> session;
    std::string package;
    double secondsLeft;
};

}  // namespace

// All but the faults belongs to the listener's thread.
class GameServer::Running {
public:
    explicit Running(Options options);

    asio::awaitable<void> serve(tcp::socket socket);
    asio::awaitable<void> talk(std::shared_ptr<Session> session);
    asio::awaitable<void> tick();
    void aSecondLater();
    void greet(Session& session);
    void answer(std::shared_ptr<Session> session, std::string_view message);
    void answerMissing(std::shared_ptr<Session> session, const std::string& route, std::uint32_t id);
    Player* logIn(Session& session, const Json& body);
    void reply(std::shared_ptr<Session> session, std::string_view name, std::string package,
               const Json& message);
    void push(const std::string& playerId, const Json& message);

    Options options_;
    std::optional<asio::ssl::context> tls_;
    Realm realm_;
    Faults<Fault> faults_;
    Faults<int> refusals_;
    Faults<std::function<void(Json&)>> changes_;
    std::function<void(Json&)> changeOfAll_ = [](Json&) {};
    // Weak, so that being listed keeps no connection alive; `talk` clears the dead entries when
    // the next one connects.
    std::vector<std::weak_ptr<Session>> sessions_;
    std::deque<std::pair<std::string, Json>> requests_;
    std::list<DelayedAnswer> delayed_;
    bool ticking_ = false;
    std::atomic<bool> anyDelayed_ = false;
    double passed_ = 0;  // by hand, since the last whole second
    // Last, so that it is destroyed first: its thread is joined before the realm and the rest that
    // its coroutines use go away. Optional, because it must start only after the constructor has
    // set them up.
    std::optional<Listener> listener_;
};

GameServer::GameServer(Options options) : running_(std::make_unique<Running>(std::move(options))) {}

// A connection must end before the listener that it was made by.
GameServer::~GameServer() {
    // `delayed_` is destroyed after `listener_`, and its entries share sessions whose sockets
    // belong to the listener's io_context, so they must be let go here.
    running_->listener_->run([this] { running_->delayed_.clear(); });
}

int GameServer::port() const { return running_->listener_->port(); }

void GameServer::misbehave(Fault fault, std::string ending, int times) {
    running_->faults_.plan(fault, std::move(ending), times);
}

void GameServer::refuse(int errorCode, std::string ending, int times) {
    running_->refusals_.plan(errorCode, std::move(ending), times);
}

// Stays on the caller's thread unless something may be due. By hand, 0.4 and then 0.7 make 1.1, so
// the second call runs `aSecondLater`.
void GameServer::pass(double seconds) {
    running_->passed_ += seconds;
    const bool secondIsOver = running_->options_.byHand && running_->passed_ >= 1;
    if (!running_->anyDelayed_ && !secondIsOver) return;
    running_->listener_->run([&] {
        if (secondIsOver) {
            running_->passed_ = 0;
            running_->aSecondLater();
        }
        // An answer delayed by 2 has 0.5 left after `pass(1.5)` and goes out at the next
        // `pass(0.5)`, since reaching 0 is enough.
        running_->delayed_.remove_if([&](DelayedAnswer& answer) {
            if ((answer.secondsLeft -= seconds) > 0) return false;
            answer.session->send(std::move(answer.package));
            return true;
        });
        running_->anyDelayed_ = !running_->delayed_.empty();
    });
}

void GameServer::alter(std::function<void(Json& reply)> change, std::string ending, int times) {
    running_->changes_.plan(std::move(change), std::move(ending), times);
}

void GameServer::alterAll(std::function<void(Json& message)> change) {
    running_->listener_->run([&] { running_->changeOfAll_ = std::move(change); });
}

void GameServer::dropConnections() {
    running_->listener_->run([this] {
        for (auto& known : running_->sessions_)
            if (auto session = known.lock()) session->close();
    });
}

void GameServer::goAway() {
    // In this order, or a client could connect again between the two steps and stay.
    running_->listener_->stopListening();
    dropConnections();
}

void GameServer::comeBack() { running_->listener_->listen(); }

// No request can run in between, as `answer` never suspends. An exception from the action comes
// back to the caller and skips the save.
void GameServer::with(const std::function<void(Realm&)>& action) {
    running_->listener_->run([&] {
        action(running_->realm_);
        running_->realm_.save();
    });
}

void GameServer::forgetRequests() {
    with([this](Realm&) { running_->requests_ = {}; });
}

std::vector<Json> GameServer::requests(std::string_view ending) {
    std::vector<Json> bodies;
    running_->listener_->run([&] {
        for (auto& [route, body] : running_->requests_)
            if (route.ends_with(ending)) bodies.push_back(body);
    });
    return bodies;
}

GameServer::Running::Running(Options options)
    : options_(std::move(options)), realm_(options_.players, options_.tables) {
    if (!options_.certificate.empty()) {
        tls_.emplace(asio::ssl::context::tls_server);
        tls_->use_certificate_chain(asio::buffer(options_.certificate));
        tls_->use_private_key(asio::buffer(options_.key), asio::ssl::context::pem);
    }
    realm_.settings = options_.settings;
    realm_.startIsland = options_.startIsland;
    realm_.content = options_.content;
    if (options_.settings.contains("seed")) realm_.seed(as<std::int64_t>(options_.settings["seed"]));
    realm_.onPush = [this](const std::string& playerId, Json message) {
        changeOfAll_(message);
        push(playerId, message);
    };
    // Connections may arrive before this returns, so all that `serve` uses must be set by now.
    listener_.emplace(options_.ports, [this](tcp::socket socket) { return serve(std::move(socket)); });
}

asio::awaitable<void> GameServer::Running::serve(tcp::socket socket) {
    const int port = socket.local_endpoint().port(), clientPort = socket.remote_endpoint().port();
    if (tls_) {
        auto session =
            std::make_shared<StreamSession<asio::ssl::stream<tcp::socket>>>(std::move(socket), *tls_);
        // Needed before anything can `send` or `close`, as both use it.
        session->end.emplace(port, clientPort);
        co_await session->stream.async_handshake(asio::ssl::stream_base::server, asio::use_awaitable);
        co_await talk(session);
    } else {
        auto session = std::make_shared<StreamSession<tcp::socket>>(std::move(socket));
        session->end.emplace(port, clientPort);
        co_await talk(session);
    }
}

asio::awaitable<void> GameServer::Running::talk(std::shared_ptr<Session> session) {
    std::erase_if(sessions_, [](auto& known) { return known.expired(); });
    sessions_.push_back(session);
    // The first connection starts the clock, and the exchange keeps later ones from starting a
    // second.
    if (!options_.byHand && !std::exchange(ticking_, true))
        asio::co_spawn(session->executor(), tick(), asio::detached);
    PackageProtocol framing;
    std::array<char, 4096> buffer;
    for (;;) {
        std::size_t size = co_await session->read(asio::buffer(buffer));
        framing.decode({buffer.data(), size}, [&](const Package& package) {
            if (session->isClosing()) return;
            if (package.type == PKG_HANDSHAKE) greet(*session);
            if (package.type == PKG_HEARTBEAT) session->send(PackageProtocol::encode(PKG_HEARTBEAT));
            if (package.type == PKG_DATA) answer(session, package.body);
            session->end->handled();
        });
    }
}

// One clock for all who are connected, so that a connection that has ended leaves nothing behind.
asio::awaitable<void> GameServer::Running::tick() {
    for (;;) {
        co_await pause(1);
        aSecondLater();
    }
}

void GameServer::Running::aSecondLater() {
    for (const auto& known : sessions_) {
        const auto session = known.lock();
        if (Player* player = session ? realm_.find(session->playerId) : nullptr) {
            EverySecond::run(*player, realm_);
            realm_.save();
        }
    }
}

void GameServer::Running::greet(Session& session) {
    Json greeting{{"code", 200}, {"sys", options_.sys}};
    reply(session.shared_from_this(), "handshake",
          PackageProtocol::encode(PKG_HANDSHAKE, writeJson(greeting)), greeting);
}

void GameServer::Running::answer(std::shared_ptr<Session> session, std::string_view message) {
    Decoder in(message);
    bool isRequest = in.byte() >> 1 == MSG_REQUEST;
    std::uint32_t id = isRequest ? in.varint() : 0;
    // One length byte, then the route: 28 and the 28 characters of the login's, for example.
    std::string route(in.bytes(in.byte()));
    Json body = parseJson(in.rest());
    if (!in.ok() || !body.is_object()) {
        logWarning("[GameServer] a message of {} bytes that can't be read", message.size());
        return session->close();
    }

    // Noted before it is answered, so refused requests and those without a player count too.
    requests_.emplace_back(route, body);
    if (requests_.size() > requestsKept) requests_.pop_front();

    const bool isLogin = route == "connector.entryHandler.login";
    Player* player = isLogin ? logIn(*session, body) : realm_.find(session->playerId);
    if (!player && !isLogin) return answerMissing(session, route, id);

    Json answer{{"type", "S2CLogin"}, {"errorCode", NetErrorCode::Common::INVALID_DEVICE_ID}};
    if (player) {
        Request request{*player, body, realm_};
        // By now a login has already set the session's player, even if it is refused here.
        const std::optional<int> refusal = refusals_.next(route);
        answer = refusal ? Route::refusal(route, request, *refusal) : Route::answer(route, request);
    }
    if (answer.is_null()) {
        logWarning("[GameServer] nothing answers {}", route);
        answer = failure(NetErrorCode::Common::INVALID_PROTO_ARGUMENTS);  // or the game would wait for it
    }
    // A notify has run its route by now but has no id to answer, and from here on it would use up
    // planned changes and faults.
    if (!isRequest) return;
    if (auto change = changes_.next(route)) (*change)(answer);
    changeOfAll_(answer);
    const std::string text = writeJson(answer);
    // Looked up again because the route may have ended the account, so `player` can't be relied
    // on. The text is kept before `reply`, where a fault may lose it.
    if (!realm_.find(session->playerId)) session->farewell = {route, text};
    reply(session, route, response(id, text), answer);
}

// A session without a login gets an error. One whose account has ended gets its last answer again
// if it repeats that route, under the new request's id; anything else closes the connection.
void GameServer::Running::answerMissing(std::shared_ptr<Session> session, const std::string& route,
                                        std::uint32_t id) {
    if (session->playerId.empty()) {
        logWarning("[GameServer] {} before any login", route);
        const Json refusal = failure(NetErrorCode::Common::USER_DOES_NOT_EXIST);
        return reply(session, route, response(id, writeJson(refusal)), refusal);
    }
    const auto& [lastRoute, lastAnswer] = session->farewell;
    if (route == lastRoute) return reply(session, route, response(id, lastAnswer), parseJson(lastAnswer));
    logWarning("[GameServer] {} of {}, who is gone", route, session->playerId);
    session->close();
}

// Nobody without a device id: all of them would share one account.
Player* GameServer::Running::logIn(Session& session, const Json& body) {
    if (as<Str>(member(body, "udid")).empty()) return nullptr;
    Player& player = realm_.login(body);
    // The id and not the pointer, since the account can end while the connection stays.
    session.playerId = player._id;
    return &player;
}

// Answers and the greeting pass here, so one plan can hit both; what the realm pushes doesn't. The
// message comes along beside its package because a push needs other framing.
void GameServer::Running::reply(std::shared_ptr<Session> session, std::string_view name, std::string package,
                                const Json& message) {
    auto fault = faults_.next(name);
    if (!fault) return session->send(std::move(package));
    switch (fault->kind) {
        case Fault::Delay:
            delayed_.push_back({session, std::move(package), fault->seconds});
            anyDelayed_ = true;
            break;
        case Fault::Drop: break;
        case Fault::Twice: session->send(std::move(package)); [[fallthrough]];
        case Fault::Push: session->send(pushed(message)); break;
        case Fault::Garble:
            // Spares the header, so the client still finds where the package ends and only the
            // body is unreadable. No byte survives an XOR with 0x55: `{`, 0x7B, becomes 0x2E.
            for (std::size_t i = PackageProtocol::HEADER_LENGTH; i < package.size(); ++i) package[i] ^= 0x55;
            session->send(std::move(package));
            break;
        case Fault::Close: session->closeWhenWritten(); break;
        case Fault::Kick: session->send(PackageProtocol::encode(PKG_KICK)); break;
        case Fault::Silence: session->silent = true; break;
    }
}

// Reaches each listed connection of the player, and nobody if there is none; nothing is kept for
// later.
void GameServer::Running::push(const std::string& playerId, const Json& message) {
    for (auto& known : sessions_)
        if (auto session = known.lock(); session && session->playerId == playerId)
            session->send(pushed(message));
}
