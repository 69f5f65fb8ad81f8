#pragma once

#include <functional>

#include "game/activities/activity_base.h"

// The event in which tokens uncover the pieces of a picture.
class JigsawActivity : public ActivityBase {
public:
    static JigsawActivity* getJigsawActivityByToken(int tokenId);

    static constexpr int RevealNewPieces = 2;
    void showMainUI(std::function<void()> callback, int openType);  // calls back when its popup is done
};
