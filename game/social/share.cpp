/*
 * Sends a share through Facebook after telling the server of it for the battle pass, and logs both
 * the click and the outcome. The server step comes first and is waited for, but its failure
 * doesn't stop the share.
 */
#include "game/social/share.h"

#include "game/activities/battle_pass/battle_pass_activity.h"
#include "game/analytics/log_manager.h"
#include "game/flow/check_manager.h"
#include "game/net/messages/social.h"
#include "game/net/request.h"
#include "game/social/facebook_manager.h"

Flow<> shareRequest() {
    if (!BattlePassActivity::getBattlePassActivity()) co_return;
    const auto answer = co_await request<S2CShare>(C2SShare(), {.spinner = Spinner::WhenSlow});
    // A failed answer leaves the activities as they were, and the caller simply goes on.
    if (!answer.succeeded()) co_return;
    ActivityManager::Instance().updateActivitys(answer->activityList);
    CheckManager::Instance().battlePassShowValueChanged();
}

Flow<> share(ShareTopic topic) {
    co_await shareRequest();
    const char* from = topic == ShareTopic::Finish   ? "island_complete"
                       : topic == ShareTopic::Attack ? "attack"
                                                     : "raid";
    LogManager::Instance().logShareClick(from);
    // The callback holds a copy that shares its state with this one, so setting the result there
    // resumes the wait below.
    const Later<std::string> reported;
    FacebookManager::Instance().shareLink(topic,
                                          [reported](const std::string& result) { reported.set(result); });
    const std::string result = co_await reported;
    LogManager::Instance().logShareEnd(from, result);
}
