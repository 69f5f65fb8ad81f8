#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/motion/flow.h"
#include "game/core/singleton.h"

// The links that open the game: an invitation makes its sender a friend request, a code of the fan page pays a
// reward. A link that comes too early waits for its moment.
class SocialRewardManager : public Singleton<SocialRewardManager> {
public:
    void Init();  // from now on links are listened to
    void OnDynamicLinkReceived(const std::string& link);

    static std::string linksSite();
    static std::string inviteUrlPrefix() { return linksSite() + "/invite?"; }
    static std::string fanpageUrlPrefix() { return linksSite() + "/fanpage?"; }

    // Invitations
    Flow<std::string> GetInviteLink(bool isShort);  // the player's own; empty when there is none to be had
    void handleCacheInvite();                       // after the first login, for all links that still wait
    void handleInviteLinkAfterGuide();              // rewards whoever invited this newcomer
    void ResolveInvite(std::string inviterId, bool isOldUser);

    // Codes. The answer comes when the reward has been shown, or isn't to be waited for.
    Later<bool> RequestFanpageReward(std::string code);
    Later<bool> ResolveFanpageReward();  // of the code that waits
    void handleOfflineFanpageCode() { ResolveFanpageReward(); }

private:
    void OnInviteLinkReceived(std::string inviterId);
    void OnFanpageLinkReceived(std::string code);
    Flow<> tellInviter(std::string inviterId, bool isOldUser);
    Flow<> redeem(std::string code, Later<bool> finished);

    bool inited = false;
    std::string cacheInviterId, cacheFanpageCode;  // until there is a player to store them for
    std::map<std::string, Routine> invites_;  // by inviter
    Routine fanpage_;
    Later<bool> fanpageFinished_;
};
