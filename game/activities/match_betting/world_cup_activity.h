#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/motion/flow.h"
#include "game/activities/activity_manager.h"

struct BetInfo;
struct C2SUpdateMyBets;
struct OddsInfo;

// Bets in gems on the matches of a cup: its schedule, and the player's bets, which lie in its record.
class WorldCupActivity : public ActivityBase {
public:
    using Matches = std::vector<Shared<OddsInfo>>;

    void onInit(const Json& config) override;
    bool isOpen() const override { return true; }  // a win can be claimed after its end
    bool showRedDot() const override { return true; }
    std::string getLeftTimeInStr() const override;
    void onEntranceClicked() override;

    // Matches
    Shared<OddsInfo> getMatchById(int matchId) const;  // an empty one for an unknown id
    Matches getUpcomingMatches() const;
    Matches getFinishMatches() const;  // and those under way, the latest first; none until they are fetched
    static Flow<> requestFinishMatches(ActivityRef<WorldCupActivity> event);  // unless it has them
    void updateOddsInfo(const Map<int32_t, Shared<OddsInfo>>& updatedMatches);
    static std::string getTeamName(const std::string& code);
    static std::string getGameStartTimeLocal(std::int64_t utcTime);  // "6-14 09:05"

    // Bets
    const List<std::int32_t>& getBetList() const { return betList; }  // the stakes on offer
    std::vector<Shared<BetInfo>> getBetInfos() const;                 // wins first, then the open ones
    Shared<BetInfo> findBet(int matchId, int result) const;
    void updateBetInfo(Shared<BetInfo> bet);  // a new one

    // Wins that aren't claimed, and losses that aren't seen
    int getRedDotCount() const;
    void updateRedDotInfo();  // the losses are seen

private:
    static Flow<> updateMyBets(C2SUpdateMyBets ask, std::string name);
    bool isUnseenLoss(const BetInfo& bet) const;

    std::map<int, Shared<OddsInfo>> matches;
    List<std::int32_t> upcomingMatchIds;
    std::optional<std::vector<std::int32_t>> finishedMatchIds;
    List<Str> seenResultList;
    List<std::int32_t> betList;
};
