/*
 * Checks the server's bookkeeping for save the dog by requests alone, with no client running. The
 * constructor logs in, takes the event's id from the answer and joins it; complete() and claim()
 * send that id. Tests set the player's or the event's counts directly and then read both the
 * answers and what has become of the counts.
 */
#include "server/routes/events/event.h"
#include "tests/server/realm_test.h"

namespace {

class DogRules : public RealmTest {
protected:
    DogRules() : RealmTest(3, {{"events", "save_the_dog"}}) {
        const Json entries = logIn()["activityConfig"];
        id = entries.front()["activityId"];
        ask("logic.activityHandler.joinActivity", {{"activityIds", {id}}});
    }
    // The member keeps the opened event alive after the list it came from is gone. The reference
    // is good until the next call.
    ServerEvent& event() { return *(current = openEvents(player, realm).at(0)); }
    Json complete(int level) {
        return ask("logic.activityHandler.completeSaveDogLevel", {{"activityId", id}, {"levelId", level}});
    }
    Json claim() { return ask("logic.activityHandler.claimActivityReward", {{"activityId", id}}); }

    int id = 0;
    Shared<ServerEvent> current;
};

TEST_F(DogRules, OnlyTheNextLevelCountsAndOnlyOnce) {
    player.saveDogLevel = 49;
    player.saveDogEnergy = 1;
    // With 49 reached, 51 would skip a level. 50 is accepted, and sent again it gets the same
    // answer without costing a second energy, so 51 then fails for want of energy, with another
    // error.
    EXPECT_EQ(complete(51)["errorCode"], 901);
    const Json reply = complete(50);
    EXPECT_EQ(reply["items"].size(), 3u);
    EXPECT_EQ(reply["stageRewards"][0]["levelId"], 55);
    EXPECT_EQ(complete(50), reply);
    EXPECT_EQ(player.saveDogEnergy, 0);
    EXPECT_EQ(complete(51)["errorCode"], 900);
    player.saveDogLevel = 550;
    EXPECT_EQ(complete(551)["errorCode"], 901);
}

TEST_F(DogRules, SectionsKeepTheSurplusAndBeginAgainAfterTheLast) {
    EXPECT_EQ(claim()["errorCode"], 400);
    // The six sections take 170 together and pay 19 energy. The 4 left over stay, too few for the
    // seventh claim, and the index is back at 0.
    event().record().collectCount = 170 + 4;
    for (int section = 0; section < 6; ++section) claim();
    claim();  // again, as after a time-out
    EXPECT_EQ(player.saveDogEnergy, 5 + 19);
    EXPECT_EQ(event().record().collectRewardIndex, 0);
    EXPECT_EQ(event().record().collectCount, 4);

    Json reply;
    event().onRaid({.bet = 3}, reply);
    EXPECT_EQ(event().record().collectCount, 4 + 9);
}

TEST_F(DogRules, OnlyGemsThatThePlayerHasCanBeSpent) {
    player.gems = 7;
    // Another item type and a negative count, which would add gems, are refused alike; 8 of 7 gems
    // is too many, and 5 leaves 2.
    for (const auto& [type, count, error] : {std::tuple{0, 1, 51}, {8, -5, 51}, {8, 8, 31}, {8, 5, 0}})
        EXPECT_EQ(ask("logic.logicHandler.costItem", {{"itemType", type}, {"itemCount", count}})
                      .value("errorCode", 0),
                  error);
    EXPECT_EQ(player.gems, 2);
}

}  // namespace
