/*
 * Drives invite links, Facebook sharing and fan page codes through the game's managers and popups,
 * then checks the player's spins, the stored values and the requests that reached the test server.
 * Links are built from the prefixes SocialRewardManager itself gives, and most are handed straight
 * to OnDynamicLinkReceived. Answers and faults are arranged before the action that meets them, and
 * rest() lets the game run on before the result is read.
 */
#include "engine/platform/clipboard.h"
#include "game/flow/check_manager.h"
#include "game/social/invite/like_us_controller.h"
#include "game/social/share.h"
#include "game/social/social_reward_manager.h"
#include "services/dynamic_links.h"
#include "tests/social/social_test.h"

namespace {

class Invites : public SocialTest {
protected:
    static SocialRewardManager& links() { return SocialRewardManager::Instance(); }
    static std::string inviteBy(const std::string& id) { return links().inviteUrlPrefix() + "id=" + id; }
    static std::string codeLink(const std::string& code) {
        return links().fanpageUrlPrefix() + "code=" + code;
    }

    // Needs the reward popup to be open or on its way. The balance is read before the tap, so
    // spins is the pure gain. A failed ASSERT here leaves only this helper, and the calling test
    // goes on.
    void collects(int spins) {
        const int before = player().Spins();
        ASSERT_TRUE(shows("btnCollect"));
        rest();
        tap("btnCollect");
        ASSERT_TRUE(comes([] { return ui().PopupCount() == 0; }));
        EXPECT_EQ(player().Spins(), before + spins);
        expectSameAsServer();
    }
};

TEST_F(Invites, ALoginWithoutAProfileKeepsTheNames) {
    Options::set("facebook.answer", "ok");
    FacebookManager& facebook = FacebookManager::Instance();
    // The order matters: the first login stores a name, and the second, with an empty one, must
    // leave it standing.
    for (const char* name : {"Alex Morgan", ""}) {
        Options::set("facebook.fullName", name);
        facebook.Login(ui(), [](const auto&) {});
        rest();
        EXPECT_EQ(facebook.getFbFullName(), "Alex Morgan");
    }
}

TEST_F(Invites, AGuestBindsFacebookAndAnInvitedFriendPays) {
    const std::string id = player().UserId();
    ASSERT_TRUE(bindsFacebook());
    EXPECT_EQ(player().UserId(), id);
    EXPECT_EQ(FacebookManager::Instance().getFriendCount().facebook, 6);

    openFromMenu("btnInvite");
    picture("invite");
    tap("infoNode");
    picture("invite_info");
    ASSERT_TRUE(command("tap 320 1100") && command("wait 0.5"));
    tap("btnFacebookInvite");
    // The game's time stands still while the Facebook dialog is open.
    EXPECT_EQ(Clock::scale(), 0);
    picture("invite_dialog");
    tap("firstButton");
    rest(3);
    picture("joined");
    EXPECT_THAT(texts(), Contains(HasSubstr("Ulla has joined you")));
    collects(25);
    openFromMenu("btnFriends");
    picture("friends_facebook");
    EXPECT_EQ(text("countLabel"), "14/180");
}

TEST_F(Invites, EveryWayOutOfAShareGivesTheTimeBack) {
    // Failing and cancelling are both told as "cancel". The result is read right after the press,
    // so the callback must have run by then.
    for (const auto& [button, word] :
         {std::pair{"Post", "success"}, {"Cancel", "cancel"}, {"Fail", "cancel"}}) {
        std::string result;
        FacebookManager::Instance().shareLink(ShareTopic::Raid,
                                              [&](const std::string& told) { result = told; });
        Alert::press(button);
        EXPECT_EQ(result, word);
        expectFreeToPlay();
    }
}

TEST_F(Invites, TheSharedLinkLeadsBackToItsSender) {
    openFromMenu("btnInvite");
    tap("btnLinkInvite");
    picture("share_sheet");
    Alert::press("Copy");
    const std::string shared = Clipboard::get();
    EXPECT_EQ(DynamicLinks::targetOf(shared.substr(shared.find("https://"))), inviteBy(player().UserId()));
}

TEST_F(Invites, AnInviteLinkBringsARequestAndOtherLinksNothing) {
    // Among these are an id with a further parameter, an empty id, the player's own id, a byte
    // that UTF-8 never uses and a short path instead of an id.
    for (const std::string& link :
         {inviteBy("bot7&x=1"), inviteBy(""), inviteBy("bot1"), inviteBy(player().UserId()),
          std::string("\xff?id=bot7"), links().linksSite() + "/zz"})
        links().OnDynamicLinkReceived(DynamicLinks::targetOf(link));
    rest();
    EXPECT_THAT(server.requests("rewardNativeInviter"), IsEmpty());

    // The first answer is lost, and the longer rest leaves time for another try. Once the request
    // has come through, the stored "Invite" must be empty.
    server.misbehave({Fault::Drop}, "rewardNativeInviter");
    links().OnDynamicLinkReceived(inviteBy("bot7"));
    rest(13);
    EXPECT_EQ(FacebookManager::Instance().getNativeFriendRequests().back()->name, "Grace");
    EXPECT_EQ(LocalStorage::GetString("Invite"), "");
}

TEST_F(Invites, AnInviteBeforeTheLoginDependsOnTheSpinsMade) {
    // The counts are running totals over the three restarts. 10 spins send nothing; 18 send one
    // request at login; 0 send none at login, so the total stays 1, and one after the guide,
    // making 2.
    for (const auto& [spinCount, atLogin, afterGuide] : {std::tuple{10, 0u, 0u}, {18, 1u, 1u}, {0, 1u, 2u}}) {
        onServer([&](Player& own, Realm&) { own.spinCount = spinCount; });
        Options::set("link", inviteBy("bot7"));
        ASSERT_TRUE(restarts());
        EXPECT_EQ(server.requests("rewardNativeInviter").size(), atLogin) << spinCount;
        links().handleInviteLinkAfterGuide();
        rest();
        EXPECT_EQ(server.requests("rewardNativeInviter").size(), afterGuide) << spinCount;
    }
    EXPECT_EQ(server.requests("rewardNativeInviter").at(0)["isOldUser"], 1);
    EXPECT_EQ(server.requests("rewardNativeInviter").at(1)["isOldUser"], 0);
}

TEST_F(Invites, ACodeOutlastsPassingErrorsAndHoldsNobodyUp) {
    server.alter(
        [](Json& reply) {
            reply = {{"type", reply["type"]}, {"errorCode", 2}};
        },
        "getFanpageReward");
    links().OnDynamicLinkReceived(codeLink("WELCOME"));
    ASSERT_TRUE(confirmsNotice());
    EXPECT_EQ(LocalStorage::GetString("FanpageCode"), "WELCOME");

    // Four requests in all: one answered with error 2, two dropped, one paid. ResolveFanpageReward
    // is finished although the reward popup still waits to be collected.
    server.misbehave({Fault::Drop}, "getFanpageReward", 2);
    const Later<bool> finished = links().ResolveFanpageReward();
    rest(11);
    EXPECT_TRUE(finished.await_ready());
    collects(25);
    links().OnDynamicLinkReceived(codeLink("WELCOME"));
    rest();
    EXPECT_EQ(server.requests("getFanpageReward").size(), 4u) << "a used one isn't asked again";
}

TEST_F(Invites, ComingBackFromTheFanPagePaysOnce) {
    ASSERT_TRUE(bindsFacebook());
    CheckManager::Instance().showAfterRaidPop();
    rest();
    picture("like_us");
    tap("btnLike");
    Alert::press("Back");
    collects(20);

    // The panel is opened directly this time, and a second reward would show as a popup still open
    // at the end.
    ui().Open<LikeUsController>();
    rest();
    tap("btnLike");
    Alert::press("Back");
    rest(2);
    EXPECT_EQ(ui().PopupCount(), 0);
}

}  // namespace
