/*
 * Hands the player's test groups on to Firebase and, for one test, to the ads, and keeps the
 * server groups as text on the phone between sessions.
 */
#include "game/analytics/ab_test_manager.h"

#include "game/analytics/firebase_manager.h"
#include "game/core/login_order.h"
#include "game/data/local_storage.h"
#include "game/data/profile_manager.h"
#include "game/data/records/profile.h"
#include "game/store/ad_manager.h"

namespace {
const AtLogin abTestsAtLogin{LoginStep::AbTests, [](const S2CLogin&) { ABTestManager::Instance().init(); }};

constexpr std::string_view serverGroupKey = "serverGroup";  // of the phone, whoever plays
constexpr int adTest = 1;
}  // namespace

void ABTestManager::init() {
    const auto& profile = KProfileManager::Instance().Profile();
    // Without a profile no groups are passed on.
    if (!profile) return;
    for (const auto& [test, group] : profile->abtestData) {
        FirebaseManager::Instance().setABTestGroup(test, group);
        if (test == adTest) AdManager::Instance().setGroup(group);
    }
}

void ABTestManager::setServerGroup(const Json& groups) {
    // Empty groups leave the saved text in place instead of erasing it.
    if (groups.empty()) return;
    const std::string text = writeJson(groups);
    FirebaseManager::Instance().setServerGroup(text);
    LocalStorage::SetString(serverGroupKey, text, false);
}

std::string ABTestManager::getServerGroup() const {
    // The last argument must match the one in setServerGroup.
    return LocalStorage::GetString(serverGroupKey, "", false);
}
