/*
 * Checks how game messages turn into JSON and back, mostly by comparing the written text, so that
 * the place of a key counts as well as its value. Requests are made by name through a table of
 * factories, replies through S2C::Create. The first tests run over the shared samples: a message
 * is filled from a body, written out again and compared with what is expected. The later ones
 * build small bodies by hand, one for each rule. The fixture sets up a player and releases the
 * managers, because reading a reply can change state outside the message, such as the server
 * clock.
 */
#include <fmt/format.h>
#include <gtest/gtest.h>

#include <map>
#include <set>

#include "game/data/profile_manager.h"
#include "game/login/login_manager.h"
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
#include "tests/app_test.h"
#include "tests/messages/samples.h"

using MakeRequest = std::unique_ptr<C2S> (*)();

// Expands the pack into one pair for each type: its name and a lambda that makes a new one. The
// lambdas capture nothing, so they convert to the plain function pointer MakeRequest. Each type
// must derive from C2S and have a default constructor. A type listed twice still gives one entry,
// since a map keeps the first of equal keys.
template <class... Requests>
std::map<std::string, MakeRequest> byName() {
    return {{typeName<Requests>(), [] { return std::unique_ptr<C2S>(new Requests); }}...};
}

// A request has to be listed here before it can have a sample, because the round trip below looks
// up the sample's name in this table and fails if it is not found.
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

// GoogleTest makes a new fixture for every test, so the constructor and destructor below run
// around each test body.
class Messages : public AppTest {
protected:
    Messages() {  // the player of the samples
        KProfileManager::Instance().SetProfile(KProfile::Parse(
            parseJson(R"({"_id":"p1","name":"Ann","avatarId":3,"platform":1,"island":{"id":2},"stars":9})")));
    }
    // Both managers are reached through a global Instance(), so without this the profile or the
    // server time set by one test could still be there in the next one of the same process.
    ~Messages() override {
        KProfileManager::Release();
        LoginManager::Release();
    }
};

TEST_F(Messages, WriteWhatTheyHaveReadInTheSameOrder) {
    std::map<std::string, int> seen;
    for (const auto& [name, route, body] : samples()) {
        SCOPED_TRACE(name);
        ++seen[name];
        // A route marks a request: samples() reads one only for names that begin with C2S.
        if (!route.empty()) {
            // ASSERT leaves the test here, as at() on the next line would throw for an unknown
            // name.
            ASSERT_TRUE(requests.contains(name));
            auto request = requests.at(name)();
            Keys keys(body);
            // The request picks its fields out of the body here. A key that it ignores, or writes
            // in another place, then shows up as a difference between the two texts.
            request->keys(keys);
            EXPECT_EQ(std::string(request->Route()), route);
            EXPECT_EQ(writeJson(request->ToJson()), writeJson(body));
        } else {
            // Has to come before reread(), which uses the created reply without checking it.
            ASSERT_TRUE(S2C::Create(name));
            // A reply writes its type and errorCode ahead of its own keys. update() replaces the 0
            // when the sample brings an errorCode of its own.
            Json expected{{"type", name}, {"errorCode", 0}};
            expected.update(body);
            EXPECT_EQ(writeJson(reread(name, body)), writeJson(expected));
        }
    }
    // Counts names, not samples: two samples of one message add 1. A new message therefore needs
    // both a sample and a higher number here.
    EXPECT_EQ(seen.size(), 204u);  // all requests but the testers' free one, and all replies
}

// Reads each reply sample as if the server had refused the request. A key that the reply carries
// must still have the sample's value, and any other key must look as it does in a reply that has
// read nothing.
TEST_F(Messages, CarryOnlyTheirOwnChoiceOfKeysAfterAFailure) {
    // These replies take over every key of their sample in spite of the error. A reply in neither
    // list is expected to take over none.
    const std::set<std::string> carryAll{"S2CLogin",
                                         "S2CPushGameMessage",
                                         "S2CPushIslandMessage",
                                         "S2CPushMatches",
                                         "S2CDebug",
                                         "S2CDebugCommond",
                                         "S2CAttack",
                                         "S2CRaid",
                                         "S2CRandomAttackTargetInfo",
                                         "S2CQueryTargetInfo",
                                         "S2CGetEnemies",
                                         "S2CBuildOrFix",
                                         "S2CVisitPlayerIsland",
                                         "S2CGetIslandMessages",
                                         "S2CVerifyPurchase",
                                         "S2CClaimAccumulativeBonus",
                                         "S2CClaimActivityReward",
                                         "S2CClaimActivityRankReward",
                                         "S2CClaimCollectActivityReward",
                                         "S2CClaimIslandRushReward",
                                         "S2CQuestSpin",
                                         "S2CClaimQuestReward",
                                         "S2CClaimQuestFreeItems",
                                         "S2CClaimPassReward",
                                         "S2CClaimJigsawReward",
                                         "S2CSpin",
                                         "S2CUseEquip",
                                         "S2CGetExpiredSeasonalAlbums",
                                         "S2CSetAvatarName"};
    // Only the named keys survive here. After a refused S2CBuyChest, for example, the coins are
    // those of the body, while its other keys stay as in a new reply. The map can't be const,
    // since operator[] below adds an empty set for a name that is not listed.
    std::map<std::string, std::set<std::string>> carrySome{
        {"S2CBuyChest", {"coins"}},
        {"S2CReviveVoyage", {"coins"}},
        {"S2CReviveVoyageGem", {"coins"}},
        {"S2CQuitVoyage", {"cardPackRewards", "activityData"}},
        {"S2CQuitVoyageGem", {"cardPackRewards", "activityData"}},
        {"S2CEquipMerge", {"itemId", "count", "seq"}},
        {"S2CEquipMergeCD", {"guid", "gems", "seq"}},
        {"S2CEquipMergeConfirm", {"guidList", "newEquipList", "seq"}}};

    for (const auto& [name, route, body] : samples()) {
        // Requests have no error to carry, and a sample with its own errorCode already shows a
        // particular case.
        if (!route.empty() || body.contains("errorCode")) continue;
        Json failure = body;
        failure["errorCode"] = 30;
        // reread() won't do here, because errorCode has to be changed between reading and writing.
        const auto reply = S2C::Create(name);
        reply->Parse(failure);
        reply->errorCode = 0;  // so that every field is written

        // The second reply is never parsed, so its body shows the defaults, including which keys
        // are absent by default.
        const Json carried = reply->toBody(), untouched = S2C::Create(name)->toBody();
        for (const auto& [key, value] : body.items()) {
            // The map is consulted only for replies outside carryAll, so a name needs to stand in
            // just one of the two lists.
            const bool carries = carryAll.contains(name) || carrySome[name].contains(key);
            EXPECT_EQ(member(carried, key), carries ? value : member(untouched, key)) << name << " " << key;
        }
    }
}

// What a reply makes of a body: the keys that differ from the common rules. "-" stands for none.
TEST_F(Messages, KeepTheirOwnRules) {
    // One reply to read and the keys to look at afterwards. Keys that are missing from `expected`
    // are not checked, so a case shows just the rule it is about.
    struct Case {
        const char* reply;
        const char* body;
        const char* expected;
    };
    // Both the body and the expectation are JSON text. In the S2CPushMatches case the records "a"
    // and "b" share the id 3, so one entry remains under "3", with the scoreA of 2 from the
    // second. In the S2CRefreshSpins case the errorCode of 5 is kept while the 9 spins are
    // dropped.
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
        // Goes through the same reading and writing as the samples, so a case sees the keys as
        // they are written, not the fields of the reply.
        const Json read = reread(reply, parseJson(body)), keys = parseJson(expected);
        for (const auto& [key, value] : keys.items()) {
            // The key is looked for before it is read, since operator[] on a const Json must not
            // be given a missing key. A missing one becomes the bare word none, which no JSON text
            // equals, so the check fails with a readable message.
            if (value == "-") EXPECT_FALSE(read.contains(key)) << key;
            else EXPECT_EQ(read.contains(key) ? writeJson(read[key]) : "none", writeJson(value)) << key;
        }
    }
}

// The item map is written only when there are items, which is why the first text has no
// activityItemGuidMap.
TEST_F(Messages, JoinEventsWithTheItemsThatOpenedThem) {
    C2SJoinActivity join;
    join.activityIds = {3};
    EXPECT_EQ(writeJson(join.ToJson()), R"({"activityIds":[3]})");

    // Only the first element names std::pair; the loop takes its type from that one and the rest
    // follow. The items are then grouped by id: 7 collects the guids 11 and 12, while 8, whose
    // only guid is 0, gets no entry.
    for (auto [id, guid] : {std::pair{7, 11}, {7, 12}, {8, 0}}) {
        join.activityItemList.push_back(std::make_shared<Item>(ItemType::ItemToActivity, 1, id));
        join.activityItemList.back()->guid = guid;
    }
    EXPECT_EQ(writeJson(join.ToJson()), R"({"activityIds":[3],"activityItemGuidMap":{"7":[11,12]}})");
}

// Keys that don't apply are left out altogether, not sent as null. A gift of coins has no
// cardItems, yet its receiverIds are written as an empty list even though nobody was chosen.
TEST_F(Messages, LeaveOutWhatTheServerMustNotSee) {
    C2SSendGifts coins;
    coins.item = std::make_shared<Item>(ItemType::Coin, 10'000);
    EXPECT_FALSE(coins.ToJson().contains("cardItems"));
    EXPECT_EQ(coins.ToJson()["receiverIds"], Json::array());

    C2SRecycleCards trade;
    // A card with a count of 0 is not part of the trade, so 102 disappears and only 101 with its 2
    // remains.
    trade.cardMap = {{101, 2}, {102, 0}};
    EXPECT_EQ(writeJson(trade.ToJson()), R"({"boxId":0,"cardMap":{"101":2}})");

    C2SDebugCommon command;
    command.command = "reset";
    command.params1 = "";
    EXPECT_EQ(writeJson(command.ToJson()), R"({"command":"reset"})");
}

// parse() is the way back from a written body to a request, and writing that request must give the
// stored text again.
TEST_F(Messages, OfTheMergeBoardAreMadeAgainFromTheirBodies) {
    // The guid is 2^53 + 1, the first whole number that a double can't hold. If it passed through
    // a double on the way, it would come back ending in 992 instead of 993.
    const char* stored =
        R"({"itemId":1,"count":2,"seq":3,"equipList":[{"guid":9007199254740993,"itemId":2,"itemCount":1,"upgradeTime":4}]})";
    EXPECT_EQ(writeJson(C2SEquipMerge::parse(parseJson(stored))->ToJson()), stored);
    // A body that is not even an object must not throw. It gives a request with its defaults, an
    // empty guidList and a seq of 0.
    EXPECT_EQ(writeJson(C2SEquipMergeConfirm::parse(Json(5))->ToJson()), R"({"guidList":[],"seq":0})");
}

TEST_F(Messages, ARefusedUpgradeSetsTheClock) {
    constexpr int64_t day = 86'400'000;
    // The reply is read only for its effect on LoginManager, and what reread() returns is dropped.
    // Dividing by a day in milliseconds gives whole days, so the little time that passes between
    // setting and asking doesn't matter.
    const auto dayAfter = [](int errorCode, int64_t serverTime) {
        reread("S2CEquipMergeConfirm", {{"errorCode", errorCode}, {"serverTime", serverTime}});
        return LoginManager::Instance().getServerTime() / day;
    };
    // The order matters, as each check builds on the clock left by the one before. Error 702 sets
    // day 5, a success that brings day 9 leaves it there, and so does a 702 whose time is 0.
    EXPECT_EQ(dayAfter(702, 5 * day), 5);
    EXPECT_EQ(dayAfter(0, 9 * day), 5);
    EXPECT_EQ(dayAfter(702, 0), 5);
}

// An empty spinResult object lacks the number that a success depends on, so usable() is false for
// errorCode 0. With errorCode 30 the same body is accepted, because a refusal has no result to
// show.
TEST_F(Messages, OnlyASuccessNeedsItsNumber) {
    for (const char* name : {"S2CSpin", "S2CQuestSpin", "S2CRaid", "S2CAttack"})
        for (int errorCode : {0, 30}) {
            const auto reply = S2C::Create(name);
            reply->Parse(Json{{"errorCode", errorCode}, {"spinResult", Json::object()}});
            EXPECT_EQ(reply->usable(), errorCode != 0) << name;
        }
}

// The clock runs on from the time it was given. Only 5 milliseconds are left before the largest
// int64_t, and play(1) takes it past them, so a plain addition would overflow. The time has to
// stop at the maximum instead.
TEST_F(Messages, AServerTimeAtTheEndOfAllNumbersStaysThere) {
    LoginManager::Instance().updateServerTime(INT64_MAX - 5);
    play(1);
    EXPECT_EQ(LoginManager::Instance().getServerTime(), INT64_MAX);
    LoginManager::Instance().updateServerTime(0);
}
