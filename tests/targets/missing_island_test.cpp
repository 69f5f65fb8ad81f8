/*
 * Sends the game to an island whose files the content server answers with not found, for attack,
 * raid and visit. A missing version file must stop the entry with a notice, while a missing
 * picture must not.
 */
#include "game/app/scenes/scene_manager.h"
#include "game/content/res_util.h"
#include "tests/targets/targets_test.h"

// The content server refuses an island that others live on.
class MissingIslandTest : public TargetsTest {
protected:
    void goTo(std::string_view mode) {
        const Shared<TargetInfo> there = target("bot2", {3, 2, 14, 4, 2});
        there->island->name = "egypt";
        // SwitchToRaid takes no target, so the raid reads it from here.
        game().RaidTarget = there;
        onServer([](Player& own, Realm&) { own.attackBet = own.raidBet = 1; });
        if (mode == "Attack") game().SwitchToAttack(there);
        else if (mode == "Raid") game().SwitchToRaid();
        else game().SwitchToVisit(there);
    }
    void refuse(const char* file, int times) {
        // A cached copy would spare the game the download, and the refusal would go unnoticed.
        Files::remove(ResUtil::CacheFile("Island/egypt"));
        files.misbehave(ContentServer::Fault::NotFound, file, times);
    }
};

TEST_F(MissingIslandTest, CanBeLeftAndTriedAgain) {
    for (std::string_view mode : {"Attack", "Raid", "Visit"}) {
        SCOPED_TRACE(mode);
        // Three refusals cover the first entry, its retry through Yes, and the second entry; the
        // retry after that succeeds.
        refuse("egypt.version", 3);
        goTo(mode);
        ASSERT_TRUE(answersNotice("btnYes") && answersNotice("btnNo") && isBackAtSlot());
        EXPECT_EQ(notice(), "");
        goTo(mode);
        ASSERT_TRUE(answersNotice("btnYes") && arrivesAt(mode));
        SceneManager::Instance().SwitchBack();
        ASSERT_TRUE(isBackAtSlot());
    }
}

TEST_F(MissingIslandTest, IsShownWithoutThePicturesThatAreMissing) {
    refuse("house3.png", 100);
    goTo("Visit");
    ASSERT_TRUE(arrivesAt("Visit"));
    EXPECT_EQ(notice(), "");
}
