// The rewards that wait for a newcomer and for a player who has been away.
#include "game/net/net_error_code.h"
#include "server/route.h"
#include "server/routes/daily/daily_table.h"
#include "server/routes/rewards/waiting_rewards.h"

namespace {

using Reason = Reward::RewardReason;

// The prizes are the given section of the daily table, worked out for this player by dailyPrizes.
// The data describes the occasion and is passed on untouched; a greeting with nothing to tell
// files an empty object.
void fileGreeting(Player& player, Realm& realm, Reason reason, std::string_view section,
                  Json data = Json::object()) {
    fileReward(player, realm, reason, dailyPrizes(dailyTable(realm, section), player, realm),
               std::move(data));
}

// Who starts on a later island is past the tutorial, and has had it.
void greetNewcomer(Player& player, Realm& realm) {
    if (player.island->id == 1) fileGreeting(player, realm, Reason::BeginnerReward, "beginner");
}

void welcomeBack(Request& request, Json&) {
    auto& [player, body, realm] = request;
    const int64_t lastSeen = player.thisLogin.previousTime;
    // A previous time of 0 means no earlier login is known; without that test a newcomer would
    // seem to have been away since the clock began. The absence is elapsed time, not calendar
    // days: exactly 72 hours count, 71 do not. A reconnect goes on with an old visit, so it is no
    // return.
    if (request.number("reconnect") == 0 && lastSeen > 0 && realm.now() - lastSeen >= 3 * Realm::dayMs)
        fileGreeting(player, realm, Reason::WelcomeBackBonus, "welcomeBack");
}

Json sampleData(Reason reason, const Player& player, Realm& realm) {
    switch (reason) {
        case Reason::FriendJoined:
        case Reason::NativeFriendJoined: {
            const Player& joined = realm.anotherPlayer(player);
            return {{"name", writeValue(joined.name)}, {"avatarId", joined.avatarId}};
        }
        case Reason::Compensate:
            return {{"title", "We are sorry!"},
                    {"content", "A storm kept the islands out of reach for a while."}};
        case Reason::Migration: return {{"packageName", realm.setting("packageName")}};
        case Reason::CardPackCompleted: return {{"cardPackId", 1}};
        default: return Json::object();
    }
}

// "reward 12" files one of that reason.
Json fileSampleReward(Request& request) {
    auto& [player, body, realm] = request;
    if (!body.contains("param1")) return failure(NetErrorCode::Common::INVALID_PROTO_ARGUMENTS);
    // Text that is no number becomes 0 here, and a reason without a case in sampleData goes on
    // with empty data.
    const auto reason = static_cast<Reason>(std::atoi(request.text("param1").c_str()));
    Json data = sampleData(reason, player, realm);
    // Just the two friend reasons put a "name" into their data, so the key tells them apart. It
    // has to be looked up before the data is moved away.
    if (data.contains("name"))  // a friend has joined, which pays spins
        fileReward(player, realm, reason, {std::make_shared<Item>(ItemType::Spins, 25)}, std::move(data));
    else fileGreeting(player, realm, reason, "beginner", std::move(data));
    return Json::object();
}

const ForNewPlayer beginnerReward{greetNewcomer};
const LoginShare welcomeBackAtLogin{welcomeBack};
const TesterCommand rewardCommand{"reward", fileSampleReward};

}  // namespace
