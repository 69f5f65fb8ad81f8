#pragma once

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "game/data/records/profile.h"
#include "game/ui/ui_popup_base.h"
#include "tools/soaker/mischief.h"

// Watches the game and says what is wrong with it. Each finding is a sentence; an empty one is none. Times are
// seconds of game time.
class Referee {
public:
    Referee(GameServer& server, const Mischief& mischief) : server_(server), mischief_(mischief) {}

    void afterFrame();

    double timeAway() const;
    std::string deadEnd(bool anythingToTouch);

    // Each start of the game brings the server's counts. Later a lost answer may have booked what the game doesn't know.
    // While they differ without one, the player should rest, so that all can arrive that is under way.
    std::string wrongCounts();
    bool wantsRest() const { return rest_.has_value(); }
    bool wantsCalm() const { return rest_ || !isCounted_; }

    std::vector<std::string> lastingBlemishes();  // those that no animation explains
    std::string takeIntrusion();                  // a popup that hasn't waited for its turn
    void beginAnew();

private:
    double since(double moment) const;  // with a sound server

    GameServer& server_;
    const Mischief& mischief_;
    double lastAtHome_ = 0, lastUnlocked_ = 0, lastTouchable_ = 0, lastCounted_ = 0;
    int answers_ = 0;

    void watchPopups();
    Ref<UIPopupBase> topPopup_;
    std::vector<Ref<UIPopupBase>> shown_;    // all that have lain on top and are still open
    std::vector<Ref<UIPopupBase>> touched_;  // the player has acted since they opened
    std::string intrusion_;

    struct Rest {
        double began;
        int answers;
    };
    std::optional<Rest> rest_;
    std::weak_ptr<KProfile> profile_;  // of the latest start
    bool isCounted_ = true;            // since then
    double agreedAt_ = 0;
    std::map<std::string, double> blemishedSince_;
};
