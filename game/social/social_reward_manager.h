#pragma once

#include "game/core/singleton.h"

// Rewards that the player gets by links: from friends who invited them and from the game's fan page.
class SocialRewardManager : public Singleton<SocialRewardManager> {
public:
    void Init();                        // from now on links are listened to
    void handleOfflineFanpageCode();    // claims a code that came while there was no connection
    void handleInviteLinkAfterGuide();  // rewards whoever invited this newcomer
};
