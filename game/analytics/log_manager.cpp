/*
 * Holds the common path of the event log: sendToServer stamps an event and gives it to
 * FirebaseManager, and logError writes to the local log before it reports there too. It also
 * answers the configuration's log switches from a cache and numbers the tutorial steps by their
 * place in a fixed table. LogNewbieSpin only turns a spin count into a step name and leaves it to
 * LogNewbie to drop names the table lacks.
 */
#include "game/analytics/log_manager.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/base/log.h"
#include "game/analytics/firebase_manager.h"
#include "game/core/release_order.h"
#include "game/data/config_manager.h"
#include "game/data/profile_manager.h"
#include "game/net/http_constants.h"

namespace {
// Nothing refers to this object by name; constructing it is what ties LogManager::Release to the
// Log step.
const ReleasedAtRestart logAtRestart{ReleaseStep::Log, LogManager::Release};

// The steps of the tutorial in its order, the first of them with number 3.
constexpr std::string_view newbieSteps[] = {
    "text_begin",     "build",          "text_star",    "name",         "text_nocoins",
    "spin1",          "spin2",          "spin3",        "spin4",        "attack1",
    "attack_ok1",     "spin5",          "spin6",        "spin7",        "spin8",
    "spin9",          "spin10",         "spin11",       "attack2",      "attack_ok2",
    "spin12",         "spin13",         "spin14",       "dig1",         "dig2",
    "dig3",           "raid_ok",        "spin15",       "spin16",       "spin17",
    "spin18",         "reward_spins",   "swipe_build",  "golden_chest", "open",
    "collect",        "equip_entry",    "merge3",       "free1",        "use1",
    "merge5",         "free2",          "use2",         "exit",         "lv2",
    "autospin",       "spin21_attack1", "spin27_spins", "spin36_raid1", "spin41_attack2",
    "spin48_attack3", "spin53_raid2",   "lv3",          "collect1"};
// Added to the table index: text_begin is 0 + 3 = 3, spin1 is 5 + 3 = 8, collect1 is 53 + 3 = 56.
// A step inserted in the middle renumbers those after it.
constexpr int firstNewbieStep = 3;
static_assert(std::size(newbieSteps) == 54);

// Counts 19, 20 and unlisted later ones give an empty name; 0 gives "spin0". Neither is in the
// table.
std::string newbieStepOfSpin(int spinCount) {
    switch (spinCount) {
        case 21: return "spin21_attack1";
        case 27: return "spin27_spins";
        case 36: return "spin36_raid1";
        case 41: return "spin41_attack2";
        case 48: return "spin48_attack3";
        case 53: return "spin53_raid2";
        default: return spinCount <= 18 ? fmt::format("spin{}", spinCount) : "";
    }
}
}  // namespace

// The event is taken by value, so the stamp does not touch the caller's own copy.
void LogManager::sendToServer(std::string_view eventName, LogEvent event) {
    const KProfileManager& profile = KProfileManager::Instance();
    event.add("islandId", profile.IslandId());
    event.add("coins", profile.Coins());
    event.add("spins", profile.Spins());
    event.add("gems", profile.Gems());
    FirebaseManager::Instance().trackEvent(eventName, event);
}

// The leading :: below is needed because this member hides the global function of the same name.
void LogManager::logError(std::string_view errorType, std::string_view errorMessage,
                          std::string_view customKey) {
    ::logError("[LogManager] {}: {} {}", errorType, errorMessage, customKey);
    FirebaseManager::Instance().LogError(errorType, errorMessage, customKey);
}

void LogManager::logDownloadError(std::string_view errorMessage, std::string_view url) {
    logError(ErrorLogType::DOWNLOAD_ERROR, errorMessage, HttpConstants::PathOf(url));
}

bool LogManager::getLogSwitch(std::string_view key) {
    if (const auto known = logSwitchDic.find(key); known != logSwitchDic.end()) return known->second;
    const Json& value = member(ConfigManager::Instance().getLogSwitch(), key);
    if (value.is_null()) return false;  // it may come with a later configuration
    // Only 1 means on; 0 or 2 is remembered as off.
    return logSwitchDic[std::string(key)] = as<int>(value) == 1;
}

void LogManager::LogNewbie(std::string_view key, const Str& param) {
    const auto step = std::ranges::find(newbieSteps, key);
    if (step == std::end(newbieSteps)) return;
    const auto number = firstNewbieStep + (step - std::begin(newbieSteps));
    sendToServer(fmt::format("nb_{}_{}", number, key), FIELDS(param));
}

void LogManager::LogNewbieSpin(int spinCount) { LogNewbie(newbieStepOfSpin(spinCount)); }
