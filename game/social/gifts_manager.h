#pragma once

#include "engine/motion/flow.h"
#include "game/core/singleton.h"

// The gifts that friends have sent.
class GiftsManager : public Singleton<GiftsManager> {
public:
    void initGiftsRedCount();  // asks the server for them
    int GiftsCount() const;    // that wait

    int CardSentCount = -1;          // today; unknown before the first list
    Flow<bool> initCardSentCount();  // so that it is known
    Later<bool> sendCards(const std::vector<std::int32_t>& cardIds, const std::string& receiver);
};
