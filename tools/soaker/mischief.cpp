#include "tools/soaker/mischief.h"

#include <fmt/format.h>

#include <array>
#include <climits>
#include <utility>

#include "engine/base/clock.h"

namespace {

struct Member {
    Json* parent;
    std::string key;  // empty in a list
    Json* value;
    std::string path;
};

// Without the two keys whose change rightly ends the talk: no message is left, or the player is sent to the store.
void collectMembers(Json& json, const std::string& path, std::vector<Member>& all) {
    if (!json.is_structured()) return;
    for (auto& [key, value] : json.items()) {
        if (path.empty() && (key == "type" || key == "minAppVersion")) continue;
        all.push_back({&json, json.is_object() ? key : "", &value, path + "/" + key});
        collectMembers(value, path + "/" + key, all);
    }
}

}  // namespace

Mischief::Mischief(GameServer& server, ContentServer& files, Kinds kinds, std::uint64_t seed)
    : server_(server), files_(files), kinds_(kinds), linkDice_(seed + 1), answerDice_(seed + 2) {
    server.alter([this](Json& reply) { meddle(reply); }, "", INT_MAX);
    if (!kinds.wild) return;
    server.with([this](Realm& realm) {
        realm.onPush = [this, send = realm.onPush](const std::string& playerId, Json message) {
            if (answerDice_.oneIn(2)) makeWild(message);
            send(playerId, message);
        };
    });
}

void Mischief::meddle(Json& reply) {
    using Fault = GameServer::Fault;
    static constexpr std::pair<Fault::Kind, const char*> faults[] = {{Fault::Drop, "dropped"},
                                                                     {Fault::Garble, "garbled"},
                                                                     {Fault::Close, "closed on"},
                                                                     {Fault::Kick, "kicked for"}};
    ++answers_;
    const std::string type = as<Str>(member(reply, "type"));
    if (kinds_.faults && answerDice_.oneIn(25)) {
        reply = Json{{"type", type}, {"errorCode", answerDice_.oneOf(std::array{1, 500, 99999})}};
        tell("refused " + type);
    } else if (kinds_.faults && answerDice_.oneIn(12)) {
        const auto [kind, word] = answerDice_.oneOf(faults);
        server_.misbehave({kind});
        tell(fmt::format("{} {}", word, type));
    } else if (kinds_.wild && answerDice_.oneIn(3)) {
        for (int changes = 1 + answerDice_.below(3); changes > 0; --changes) makeWild(reply);
    }
}

void Mischief::makeWild(Json& message) {
    static constexpr std::int64_t numbers[] = {0, -1, 7, 99'999, INT32_MAX, INT32_MIN, INT64_MAX, INT64_MIN};
    std::vector<Member> members;
    collectMembers(message, "", members);
    // Long lists would else get nearly all of it.
    const auto depth = 1 + answerDice_.below(5);
    std::erase_if(members, [=](const Member& one) { return std::ranges::count(one.path, '/') > depth; });
    if (members.empty()) return;

    const Member chosen = answerDice_.oneOf(members);
    Json& value = *chosen.value;
    const bool goes = !chosen.key.empty() && answerDice_.oneIn(3);
    if (goes) chosen.parent->erase(chosen.key);
    else if (value.is_number()) value = answerDice_.oneOf(numbers);
    else if (answerDice_.oneIn(3)) value = nullptr;
    else value.clear();
    const std::string type = as<Str>(member(message, "type"));
    tell(fmt::format("{}{} = {}", type, chosen.path, goes ? "missing" : writeJson(value)));
    std::lock_guard guard(newsLock_);
    madeWild_.insert(type);
}

std::set<std::string> Mischief::madeWild() {
    std::lock_guard guard(newsLock_);
    return madeWild_;
}

// A delay is made where the game takes its packages, so that it counts in game time.
void Mischief::maybeBreakTheLink() {
    if (!kinds_.faults || Clock::time() < troubleUntil_ || !linkDice_.oneIn(40)) return;
    const int seconds = linkDice_.oneOf(std::array{3, 6, 14}), kind = linkDice_.below(4);
    troubleUntil_ = Clock::time() + seconds;
    if (kind == 0) {
        server_.goAway();
        serverIsAway_ = true;
        tell(fmt::format("away for {} s", seconds));
    } else if (kind == 1) {
        files_.misbehave(linkDice_.oneIn(2) ? ContentServer::Fault::CutOff
                                            : ContentServer::Fault::WrongBytes);
        tell("spoils the next download");
    } else if ((stalledSocket_ = Object::findShown("Socket"))) {
        stalledSocket_->setActive(false);
        tell(fmt::format("silent for {} s", seconds));
    }
}

void Mischief::afterFrame() {
    if (Clock::time() < troubleUntil_) {
        lastTrouble_ = Clock::time();
        return;
    }
    if (std::exchange(serverIsAway_, false)) server_.comeBack();
    if (auto socket = std::exchange(stalledSocket_, nullptr)) socket->setActive(true);
}

void Mischief::tell(const std::string& what) {
    std::lock_guard guard(newsLock_);
    news_ += (news_.empty() ? "" : "; ") + what;
}

std::string Mischief::takeNews() {
    std::lock_guard guard(newsLock_);
    if (!news_.empty()) lastTrouble_ = Clock::time();
    return std::exchange(news_, {});
}
