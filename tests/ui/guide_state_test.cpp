/*
 * Checks how finished tutorial steps are shared between the phone and the server: a login brings
 * the server's list, and what the phone knows beyond it goes out with setGuideFinish. The tests
 * script the login reply, log in, and then read either the local answers or the bodies of the sent
 * requests.
 */
#include "game/data/local_storage.h"
#include "game/data/profile_manager.h"
#include "game/net/protocol_sequencer.h"
#include "game/ui/guide/guide_util.h"
#include "tests/net/net_fixture.h"

namespace {

using namespace GuideUtil;

using testing::ElementsAre;

class GuideStateTest : public NetTest {
protected:
    using enum GuideStep;

    // The finished steps live outside the fixture, so they are emptied here, or one test's steps
    // would count as finished in the next.
    ~GuideStateTest() override { InitFinishedGuides({}); }

    void logInWith(const char* finishedGuides) {
        server.alter([=](Json& reply) { reply["finishedGuides"] = parseJson(finishedGuides); }, "login");
        logIn();
    }
    // Gives one string of JSON for each request, so a test also sees which steps were bundled
    // together.
    std::vector<std::string> reports() {
        catchUp();
        std::vector<std::string> all;
        for (const Json& body : server.requests("setGuideFinish")) all.push_back(body["guideKeys"].dump());
        return all;
    }
};

TEST_F(GuideStateTest, ReportsOnlyWhatTheServerLacks) {
    logInWith(R"(["guide_Spin"])");
    EXPECT_TRUE(IsGuideFinished(Spin));
    EXPECT_FALSE(IsGuideFinished("EquipChest_10"));
    SetGuideFinished(Spin);
    SetGuideFinished("EquipChest_10");
    EXPECT_TRUE(IsGuideFinished("EquipChest_10"));
    EXPECT_THAT(reports(), ElementsAre(R"(["guide_EquipChest_10"])"));
}

TEST_F(GuideStateTest, ALoginCatchesUpOnWhatWasFinishedOffline) {
    for (std::string step : {"EquipCollectNew", "Spin", "Star", "PetClickEgg"})
        LocalStorage::SetBool("p1_guide_" + step, true, false);
    logInWith(R"(["guide_Star"])");
    // The server knew Star already, so three of the four steps go out, in a single request and not
    // in the order in which they were stored.
    EXPECT_THAT(reports(), ElementsAre(R"(["guide_Spin","guide_PetClickEgg","guide_EquipCollectNew"])"));
}

TEST_F(GuideStateTest, TheFirstIslandsStepsEndWithIt) {
    logInWith("[]");
    EXPECT_FALSE(IsGuideFinished(SwipeToIsland) || IsNewbieGuideFinished());
    KProfileManager::Instance().SetIslandId(2);
    EXPECT_TRUE(IsGuideFinished(IslandShop) && IsGuideFinished(SwipeToIsland) && IsNewbieGuideFinished());
    EXPECT_FALSE(IsGuideFinished(ChangeBet));
}

TEST_F(GuideStateTest, EighteenSpinsOpenTheGame) {
    EXPECT_EQ(GetSpinCount(), 0);
    logInWith("[]");
    KProfileManager::Instance().Profile()->spinCount = 17;
    EXPECT_FALSE(IsServerGuideFinish());
    // 17 in the profile is one short; the spin added to the sequencer is the eighteenth.
    ProtocolSequencer::AddSequence(ProtocolSequencer::Spin);
    EXPECT_TRUE(IsServerGuideFinish());
}

}  // namespace
