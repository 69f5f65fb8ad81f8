#pragma once

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/motion/flow.h"
#include "game/core/singleton.h"

class UIPopupBase;
struct RankInfo;
struct TargetInfo;

// Who has the most stars, and the way to their islands. A failure shows its notice and answers none.
class LeaderboardManager : public Singleton<LeaderboardManager> {
public:
    using Board = std::vector<std::shared_ptr<RankInfo>>;
    // "friends" is made from the friend list; "country" and "global" are asked for once.
    Flow<std::optional<Board>> getLeaderboardByType(std::string rankType);

    Flow<> visit(std::string uid, Ref<UIPopupBase> fromPopup);  // which is back when the visit ends
    Later<std::shared_ptr<TargetInfo>> getPlayerIslandData(
        std::string uid);  // none while another is asked for

private:
    Flow<std::shared_ptr<TargetInfo>> askForIsland(std::string uid);

    std::map<std::string, Board> leaderboardDic;
    bool netFlag = false;
};
