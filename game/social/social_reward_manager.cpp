#include "game/social/social_reward_manager.h"

#include "game/core/not_built.h"

void SocialRewardManager::Init() { notBuilt(Feature::Social); }
void SocialRewardManager::handleOfflineFanpageCode() { notBuilt(Feature::Social); }

void SocialRewardManager::handleInviteLinkAfterGuide() { notBuilt(Feature::Social); }
