#pragma once

#include <atomic>
#include <mutex>
#include <set>
#include <string>

#include "engine/base/json.h"
#include "engine/world/object.h"
#include "server/link/content_server.h"
#include "server/link/game_server.h"
#include "tools/soaker/dice.h"

// Sees all that the game server sends, and lets some of it go wrong.
class Mischief {
public:
    struct Kinds {
        bool faults;  // answers and files are late, lost, spoilt or refused, and connections end
        bool wild;    // keys are missing, lists empty and numbers wild
    };
    Mischief(GameServer& server, ContentServer& files, Kinds kinds, std::uint64_t seed);

    // The first few requests for some files of each kind below this folder go wrong.
    void spoilFiles(const Files::Path& content);

    void keepCalm(bool calm) { isCalm_ = calm; }  // nothing new goes wrong meanwhile
    void afterFrame();
    void maybeBreakTheLink();
    std::string takeNews();  // what it has done since the last call

    int answers() const { return answers_; }             // of the server so far
    double lastTrouble() const { return lastTrouble_; }  // in game time
    double lastLoss() const { return lastLoss_; }        // of an answer that may have booked something
    std::set<std::string> madeWild();                    // the types of the messages

private:
    void meddle(Json& reply);
    void tell(const std::string& what);

    GameServer& server_;
    ContentServer& files_;
    const Kinds kinds_;
    Dice linkDice_;
    Dice answerDice_;  // of the server's thread

    std::atomic<int> answers_ = 0;
    std::atomic<bool> isCalm_ = false, hasLost_ = false;
    std::mutex newsLock_;
    std::string news_;
    std::set<std::string> madeWild_;
    double lastTrouble_ = 0, lastLoss_ = -1000, troubleUntil_ = 0, lastHangUp_ = 0;
    bool serverIsAway_ = false;
    Ref<Object> stalledSocket_;
};
