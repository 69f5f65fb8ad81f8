/*
 * Makes things go wrong by seeded dice: answers refused or lost, messages made wild, files spoilt,
 * the link broken for some seconds. What runs as the server sends draws from answerDice_ and
 * leaves its traces in atomics and behind newsLock_. The frame loop draws from linkDice_, breaks
 * the link, and mends it in afterFrame when the time is up.
 */
#include "tools/soaker/mischief.h"

#include <fmt/format.h>

#include <array>
#include <climits>
#include <utility>

#include "engine/base/clock.h"
#include "tools/soaker/wild.h"

Mischief::Mischief(GameServer& server, ContentServer& files, Kinds kinds, std::uint64_t seed)
    : server_(server), files_(files), kinds_(kinds), linkDice_(seed + 1), answerDice_(seed + 2) {
    // Installed even without faults, since meddle also counts the answers.
    server.alter([this](Json& reply) { meddle(reply); }, "", INT_MAX);
    if (!kinds.wild) return;
    server.alterAll([this](Json& message) {
        if (!answerDice_.oneIn(3)) return;
        tell(makeWild(message, answerDice_));
        std::lock_guard guard(newsLock_);
        madeWild_.insert(as<Str>(member(message, "type")));
    });
}

void Mischief::spoilFiles(const Files::Path& content) {
    using Fault = ContentServer::Fault;
    if (!kinds_.faults) return;
    std::set<std::string> paths;  // in the same order on every machine
    for (const auto& file : std::filesystem::recursive_directory_iterator(content))
        if (file.is_regular_file()) paths.insert(file.path().lexically_relative(content));
    // One file in five is picked. below(4) gives 0 to 3, so one to four of its requests go wrong.
    for (const std::string& path : paths)
        if (linkDice_.oneIn(5))
            files_.misbehave(
                linkDice_.oneOf(std::array{Fault::NotFound, Fault::CutOff, Fault::WrongBytes, Fault::Silence}),
                "/" + path, 1 + linkDice_.below(4));
}

void Mischief::meddle(Json& reply) {
    using Fault = GameServer::Fault;
    static constexpr std::pair<Fault::Kind, const char*> faults[] = {{Fault::Drop, "dropped"},
                                                                     {Fault::Garble, "garbled"},
                                                                     {Fault::Close, "closed on"},
                                                                     {Fault::Kick, "kicked for"}};
    // Counted before the calm check, because the referee and the Soak tell by this number whether
    // an answer has come, in calm times too.
    ++answers_;
    if (isCalm_) return;
    const std::string type = as<Str>(member(reply, "type"));
    // The second throw happens only when the first has missed: 1 in 25 is refused, and 24/25 ×
    // 1/12, or 8 in 100, meets one of the four faults.
    if (kinds_.faults && answerDice_.oneIn(25)) {
        server_.refuse(answerDice_.oneOf(std::array{1, 500, 99999}));
        tell("refuses what comes after " + type);
    } else if (kinds_.faults && answerDice_.oneIn(12)) {
        const auto [kind, word] = answerDice_.oneOf(faults);
        server_.misbehave({kind});
        // A refusal doesn't set this; only these faults count as a loss, which afterFrame turns
        // into lastLoss_.
        hasLost_ = true;
        tell(fmt::format("{} {}", word, type));
    }
}

std::set<std::string> Mischief::madeWild() {
    std::lock_guard guard(newsLock_);
    return madeWild_;
}

// A delay is made where the game takes its packages, so that it counts in game time.
void Mischief::maybeBreakTheLink() {
    // The dice come last, so they are thrown only when trouble is possible at all.
    if (!kinds_.faults || isCalm_ || Clock::time() < troubleUntil_ || !linkDice_.oneIn(40)) return;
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
    // Renewed on each frame of an outage and before the link is mended below, so lastLoss_ ends up
    // at the outage's end, not its start.
    if (hasLost_.exchange(false) || serverIsAway_ || stalledSocket_) lastLoss_ = Clock::time();
    constexpr double longestSilence = 3;  // of a download: a login may meet a dozen of them
    if (kinds_.faults && Clock::time() > lastHangUp_ + longestSilence) {
        files_.hangUp();
        lastHangUp_ = Clock::time();
    }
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
    // Set here and not in tell, which also runs for the server's messages, while lastTrouble_ is a
    // plain double of the frame loop.
    if (!news_.empty()) lastTrouble_ = Clock::time();
    return std::exchange(news_, {});
}
