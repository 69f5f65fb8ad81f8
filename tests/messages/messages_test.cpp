#include <fmt/format.h>
#include <gtest/gtest.h>

#include <fstream>
#include <map>
#include <set>
#include <sstream>

#include "game/net/messages/account.h"
#include "game/net/messages/activity.h"
#include "game/net/messages/attack.h"
#include "game/net/messages/battle_pass.h"
#include "game/net/messages/bets.h"
#include "game/net/messages/cards.h"
#include "game/net/messages/collection.h"
#include "game/net/messages/daily.h"
#include "game/net/messages/debug.h"
#include "game/net/messages/equipment.h"
#include "game/net/messages/island.h"
#include "game/net/messages/items.h"
#include "game/net/messages/login.h"
#include "game/net/messages/pets.h"
#include "game/net/messages/purchase.h"
#include "game/net/messages/quest.h"
#include "game/net/messages/race.h"
#include "game/net/messages/slot.h"
#include "game/net/messages/social.h"
#include "game/net/messages/store.h"
#include "game/net/messages/voyage.h"

using MakeRequest = std::unique_ptr<C2S> (*)();

template <class... Requests>
std::map<std::string, MakeRequest> byName() {
    return {{typeName<Requests>(), [] { return std::unique_ptr<C2S>(new Requests); }}...};
}

static const auto requests = byName<
    C2SLogin, C2SDebugBeAttack, C2SDebugCommon, C2SDebugItemNum, C2SDebugSpinResult, C2SAttack, C2SRaid,
    C2SRandomAttackTargetInfo, C2SQueryTargetInfo, C2SGetEnemies, C2SAdReturnRaidCoins, C2SBuildOrFix,
    C2SExchangeRandomBuilding, C2SVisitPlayerIsland, C2SGetIslandMessages, C2SGetRank, C2SGetStore,
    C2SBuyChest, C2SBuyEquipChest, C2SBuyGemShopItem, C2SSkipCDForChest, C2SGetBoxConfig, C2SVerifyPurchase,
    C2SClaimAdReward, C2SGetAdConfigNew, C2SGetAdConfig, C2SGetDailyBonus, C2SClaimDailyBonus,
    C2SClaimAccumulativeBonus, C2SGetDailyWheelConfig, C2SRunWheel, C2SRunSpinWheel, C2SGetRewardsBoomInfo,
    C2SGetFriends, C2SGetGifts, C2SSendGifts, C2SClaimGifts, C2SRemoveGifts, C2SInviteFbFriends,
    C2SHandleNativeFriendReq, C2SRemoveNativeFriend, C2SRewardNativeInviter, C2SGetFanpageReward, C2SLikeUs,
    C2SShare, C2SJoinActivity, C2SQueryActivityInfo, C2SGetFutureOpenActivity, C2SClaimActivityReward,
    C2SClaimActivityRankReward, C2SGetActivityRank, C2SClaimCollectActivityReward, C2SClaimIslandRushReward,
    C2SClaimBubbles, C2SOpenDiceCup, C2SOpenDiceCupGem, C2SReviveVoyage, C2SReviveVoyageGem, C2SQuitVoyage,
    C2SQuitVoyageGem, C2SStartRace, C2SEndRace, C2SRunTrailWheel, C2SClaimTrailActivityReward, C2SQuestSpin,
    C2SClaimQuestReward, C2SClaimQuestFreeItems, C2SRunTokenWheel, C2SClaimTokenWheel, C2SClaimPassReward,
    C2SClaimPassBonusBank, C2SRefreshPassQuests, C2SHuntTreasure, C2SClaimTreasure, C2SExchangeEasterEgg,
    C2SClaimJigsawReward, C2SCompleteSaveDogLevel, C2SSpin, C2SRefreshSpins, C2SDeleteAccount,
    C2SGiveFeedback, C2SSetGuideFinish, C2SUploadNotification, C2SCostItem, C2SGetItemChange, C2SGetRewards,
    C2SClaimRewards, C2SFeedPet, C2SHatchPet, C2SSetPetInBattle, C2SEquipMerge, C2SEquipMergeCD,
    C2SEquipMergeConfirm, C2SUseEquip, C2SRecycleCards, C2SExchangeWildCard, C2SGetExpiredSeasonalAlbums,
    C2SPlaceBet, C2SUpdateMyBets, C2SGetFinishedMatches, C2SClaimWorldCupWin, C2SSetAvatarName>();

struct Sample {
    std::string name;
    std::string route;  // of a request
    Json body;
};

// The samples of messages.txt, with "@name" replaced by that record.
static const std::vector<Sample>& samples() {
    static const std::vector<Sample> all = [] {
        std::vector<Sample> samples;
        std::vector<std::pair<std::string, std::string>> records;
        std::ifstream file("tests/messages/messages.txt");
        for (std::string line; std::getline(file, line);) {
            if (line.empty() || line[0] == '#') continue;
            for (auto record = records.rbegin(); record != records.rend(); ++record) {
                for (std::size_t at; (at = line.find(record->first, 1)) != line.npos;) {
                    line.replace(at, record->first.size(), record->second);
                }
            }
            std::istringstream words(line);
            Sample sample;
            words >> sample.name;
            if (sample.name.starts_with("C2S")) words >> sample.route;
            std::string body;
            std::getline(words >> std::ws, body);
            if (sample.name[0] == '@') records.emplace_back(sample.name, body);
            else samples.push_back({sample.name, sample.route, parseJson(body)});
        }
        return samples;
    }();
    return all;
}

static Json reread(const std::string& reply, const Json& body) {
    auto message = S2C::Create(reply);
    message->Parse(body);
    return message->toBody();
}

TEST(Messages, WriteWhatTheyHaveReadInTheSameOrder) {
    std::map<std::string, int> seen;
    for (const auto& [name, route, body] : samples()) {
        SCOPED_TRACE(name);
        ++seen[name];
        if (!route.empty()) {
            ASSERT_TRUE(requests.contains(name));
            auto request = requests.at(name)();
            Keys keys(body);
            request->keys(keys);
            EXPECT_EQ(std::string(request->Route()), route);
            EXPECT_EQ(writeJson(request->ToJson()), writeJson(body));
        } else {
            ASSERT_TRUE(S2C::Create(name));
            Json expected{{"type", name}, {"errorCode", 0}};
            expected.update(body);
            EXPECT_EQ(writeJson(reread(name, body)), writeJson(expected));
        }
    }
    EXPECT_EQ(seen.size(), 204u);  // all requests but the testers' free one, and all replies
}

// The members of the objects in `json`, at any depth.
static void addMembers(const Json& json, const Json::json_pointer& at,
                       std::vector<Json::json_pointer>& members) {
    if (!json.is_structured()) return;
    for (const auto& [name, value] : json.items()) {
        if (json.is_object()) members.push_back(at / name);
        addMembers(value, json.is_object() ? at / name : at / std::stoul(name), members);
    }
}

// Whether `now` is what the rules make of `given` (none: the key is absent) where a value like `usual`
// belongs.
static bool isByTheRules(const Json& usual, const Json* given, const Json* now) {
    if (usual.is_number()) {
        if (given && given->is_number()) return now && *now == *given;
        const bool digits = given && *given == "12";
        return now && *now == (digits ? 12 : 0);
    }
    if (usual.is_string())
        return given && given->is_string() ? now && *now == *given : !now || now->empty() || *now == "";
    if (usual.is_array()) return !now || now->is_null() || now->is_array();
    return true;
}

// Whatever a key holds, reading goes on: that key reads as the rules say, and all others as ever.
TEST(Messages, ReadAnythingInPlaceOfAnyKey) {
    const Json others[] = {nullptr, true, 7, "12", "x", Json::array({7}), Json::object({{"x", 7}})};
    // These keys say what others mean, or name an entry of a map.
    const std::set<std::string> special{
        "activityType", "activityStatus", "subStoreType", "id", "dayCount", "matchId", "x", "k"};
    const std::set<std::string> entwined{"S2CAttack", "S2CSendGifts",
                                         "S2CClaimGifts"};  // one key decides on others
    for (const auto& [name, route, body] : samples()) {
        if (!route.empty()) continue;
        std::vector<Json::json_pointer> members;
        addMembers(body, Json::json_pointer(), members);
        const Json usual = reread(name, body);
        for (const auto& member : members) {
            if (member.back() == "errorCode") continue;
            for (std::size_t i = 0; i <= std::size(others); ++i) {
                const Json* given = i < std::size(others) ? &others[i] : nullptr;
                Json changed = body;
                if (given) changed[member] = *given;
                else changed[member.parent_pointer()].erase(member.back());

                const Json read = reread(name, changed);
                SCOPED_TRACE(
                    fmt::format("{} {} = {}", name, member.to_string(), given ? given->dump() : "-"));
                for (const auto& [other, value] : usual.items()) {
                    if (member.to_string().starts_with("/" + other) || entwined.contains(name)) continue;
                    ASSERT_TRUE(read.contains(other)) << other;
                    ASSERT_EQ(read[other], value) << other;
                }
                if (special.contains(member.back()) || std::isdigit(member.back()[0])) continue;
                const Json* now = read.contains(member) ? &read.at(member) : nullptr;
                ASSERT_PRED3(isByTheRules, body.at(member), given, now) << read;
            }
        }
    }
}

// What a reply makes of a body: the keys that differ from the common rules. "-" stands for none.
TEST(Messages, KeepTheirOwnRules) {
    struct Case {
        const char* reply;
        const char* body;
        const char* expected;
    };
    const Case cases[] = {
        // Lists of events: always there in some replies, only when sent in others
        {"S2CAttack", R"({"activityData":null})", R"({"activityData":[],"activityConfigs":[]})"},
        {"S2CSpin", "{}", R"({"activityData":[],"triggerStore":"-"})"},
        {"S2CBuyChest", "{}", R"({"activityData":"-","cardPackRewards":"-","completedCardPacks":[]})"},
        {"S2CJoinActivity", R"({"activityData":null})", R"({"activityData":null,"activityConfig":"-"})"},
        {"S2CGetFinishedMatches", R"({"finishedMatches":null})", R"({"finishedMatches":[]})"},
        {"S2CQueryActivityInfo", R"({"activityInfo":null})", R"({"activityInfo":"-"})"},
        // Empty lists that count as none
        {"S2CClaimPassReward", R"({"items":[],"cardPackRewards":{}})",
         R"({"items":"-","cardPackRewards":"-"})"},
        {"S2CRunSpinWheel", R"({"items":[]})", R"({"items":[]})"},
        // Failures
        {"S2CRefreshSpins", R"({"errorCode":5,"spins":9})", R"({"errorCode":5,"spins":"-"})"},
        {"S2CBuyChest", R"({"errorCode":30,"coins":800,"stars":4})", R"({"coins":800,"stars":"-"})"},
        {"S2CBuildOrFix", R"({"errorCode":202,"coins":1200,"stars":35})", R"({"coins":1200,"stars":35})"},
        {"S2CQuitVoyage", R"({"errorCode":1,"items":[],"activityData":[]})",
         R"({"items":"-","activityData":[]})"},
        {"S2CClaimActivityReward", R"({"errorCode":401,"coins":7,"spins":8})", R"({"coins":7,"spins":8})"},
        // Records of zeros
        {"S2CSkipCDForChest", "{}",
         R"({"cardsForChestsInfo":{"cd":0,"skipFlag":0,"skipCount":0,"skipCost":0}})"},
        {"S2CPlaceBet", "{}", R"({"betInfo":{"matchId":0,"result":0,"bet":0,"status":0}})"},
        // Keys that depend on others
        {"S2CAttack", R"({"petSkillRet":null,"petAttackReward":{"itemCount":5}})",
         R"({"petAttackReward":"-"})"},
        {"S2CBuildOrFix", R"({"betList":{}})", R"({"betList":"-","superSaleStore":"-"})"},
        {"S2CBuildOrFix", R"({"betList":{"spin_section":[10]}})",
         R"({"betList":{"spin_section":[10],"bet_section":[],"bet_craze_section":[]}})"},
        {"S2CBuildOrFix", R"({"superSaleStore":{"subStoreType":7}})",
         R"({"superSaleStore":{"products":[],"subStoreType":0}})"},
        {"S2CSendGifts", R"({"cardSendInfo":null})", R"({"cardSendInfo":"-","sendInfos":{}})"},
        {"S2CLogin", "{}",
         R"({"currentSeasonalCardData":{"cardPacks":[],"cards":{}},"luaMd5":"-","profile":null})"},
        // An event of a kind without keys of its own
        {"S2CRefreshPassQuests", R"({"activityInfo":{"activityType":20,"collectMax":3}})",
         R"({"activityInfo":{"activityId":0,"activityType":20,"activityStatus":0,"islandId":0,"startTime":0,"endTime":0}})"},
        // Later ones replace earlier ones, and only the first of a slot's items counts
        {"S2CPushMatches", R"({"updatedMatches":{"a":{"id":3,"scoreA":1},"b":{"id":3,"scoreA":2}}})",
         R"({"updatedMatches":{"3":{"id":3,"startTime":0,"teamA":null,"teamB":null,"matchType":0,"result":0,"scoreA":2,"scoreB":0,"oddsA":0,"oddsTie":0,"oddsB":0}}})"},
        {"S2CRunTokenWheel", R"({"rewards":[[{"itemId":1},{"itemId":2}],[]]})",
         R"({"rewards":[[{"itemType":0,"itemCount":0,"itemId":1}],[null]]})"},
    };
    for (const auto& [reply, body, expected] : cases) {
        SCOPED_TRACE(fmt::format("{} {}", reply, body));
        const Json read = reread(reply, parseJson(body)), keys = parseJson(expected);
        for (const auto& [key, value] : keys.items()) {
            if (value == "-") EXPECT_FALSE(read.contains(key)) << key;
            else EXPECT_EQ(read.contains(key) ? writeJson(read[key]) : "none", writeJson(value)) << key;
        }
    }
}

TEST(Messages, JoinEventsWithTheItemsThatOpenedThem) {
    C2SJoinActivity join;
    join.activityIds = {3};
    EXPECT_EQ(writeJson(join.ToJson()), R"({"activityIds":[3]})");

    for (auto [id, guid] : {std::pair{7, 11}, {7, 12}, {8, 0}}) {
        join.activityItemList.push_back(std::make_shared<Item>(ItemType::ItemToActivity, 1, id));
        join.activityItemList.back()->guid = guid;
    }
    EXPECT_EQ(writeJson(join.ToJson()), R"({"activityIds":[3],"activityItemGuidMap":{"7":[11,12]}})");
}
