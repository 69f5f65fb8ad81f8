#pragma once

#include "game/core/singleton.h"
#include "game/data/records/record.h"

struct RewardBox;
struct S2CGetBoxConfig;

// Knows what the random boxes may hold on the player's island, and how large their icons are drawn.
class BoxManager : public Singleton<BoxManager> {
public:
    BoxManager();

    void init(int islandId);  // asks the server, unless the answer for this island or a later one is there

    Shared<RewardBox> getRewardBox(int boxId) const;  // in today's words; none for a box that isn't known
    static float getBoxItemScale(int boxId);

private:
    void onGetBoxConfig(const S2CGetBoxConfig& reply);
    void onGoToNextIsland();

    bool isInit = false;
    int _islandId = 0;
    Json boxConfig;  // by box id
};
