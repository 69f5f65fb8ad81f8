#pragma once

#include "engine/motion/flow.h"
#include "game/core/singleton.h"
#include "game/net/request.h"

// The rewards that the player earns while they play: for a friend who joins, and for liking the fan page.
class FriendRewards : public Singleton<FriendRewards> {
public:
    void showFriendJoinedReward();  // asks for those that wait
    void expectLike();              // pays when the game next comes back from the background

private:
    Flow<> fetchAndShow();
    Flow<bool> showWaiting(Spinner spinner);  // false without an answer
    void onLikeUsEnd();

    Routine joined_;
};
