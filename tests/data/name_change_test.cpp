/*
 * Checks how the player's own name and avatar reach the server and come back. A change shows
 * locally at once, is sent, and then gives way to what the server replies or pushes. One that gets
 * no answer or cannot go out is tried again until it is settled or replaced by a newer one. The
 * tests alter or drop replies, move time on with `play` and compare the names received.
 */
#include "game/data/avatar_and_name_helper.h"
#include "tests/net/net_fixture.h"

namespace {

using testing::ElementsAre;
using testing::HasSubstr;

class NameChange : public NetTest {
protected:
    static AvatarAndNameHelper& self() { return AvatarAndNameHelper::Instance(); }

    // Every name that has reached the server so far.
    std::vector<std::string> sent() {
        // Lets requests that are still under way arrive before they are counted.
        catchUp();
        std::vector<std::string> names;
        for (const Json& body : server.requests("setAvatarName")) names.push_back(body["name"]);
        return names;
    }
};

TEST_F(NameChange, ShowsAtOnceAndThenAsTheServerHasIt) {
    logIn();
    // Answers with another name than the one asked for, so that the server's version can be told
    // from the local one.
    server.alter([](Json& reply) { reply["name"] = "Ann 2"; }, "setAvatarName");
    self().SetSelfAvatarAndName(3, "Ann");
    EXPECT_EQ(self().GetSelfName(), "Ann");
    catchUp();
    EXPECT_EQ(self().GetSelfName(), "Ann 2");
    EXPECT_EQ(self().GetAvatarId(), 3);

    push({{"type", "S2CSetAvatarName"}, {"name", "Captain"}, {"avatarId", 7}});
    EXPECT_EQ(self().GetSelfName(), "Captain");
    EXPECT_EQ(self().GetAvatarId(), 7);
}

TEST_F(NameChange, ThatIsRefusedStaysAndIsNotSentAgain) {
    logIn();
    server.alter(
        [](Json& reply) {
            reply = {{"type", "S2CSetAvatarName"}, {"errorCode", 5}};
        },
        "setAvatarName");
    self().SetSelfAvatarAndName(3, "Ann");
    catchUp();
    // Long enough for a repeat, which an unanswered request gets after about 10. An error counts
    // as an answer.
    play(25);
    EXPECT_THAT(sent(), ElementsAre("Ann"));
    EXPECT_EQ(self().GetSelfName(), "Ann");
    EXPECT_THAT(logged(), HasSubstr("ResponseSetAvatarAndName(): error code=5"));
}

TEST_F(NameChange, WithoutAnAnswerIsSentAgainUnlessANewerOneHasCome) {
    logIn();
    // Loses both the first request and its repeat, so "Ann" is still open when "Bea" replaces it.
    server.misbehave({Fault::Drop}, "setAvatarName", 2);
    self().SetSelfAvatarAndName(3, "Ann");
    play(10.2);
    EXPECT_THAT(sent(), ElementsAre("Ann", "Ann"));

    self().SetSelfAvatarAndName(4, "Bea");
    catchUp();
    play(25);
    EXPECT_THAT(sent(), ElementsAre("Ann", "Ann", "Bea"));
    EXPECT_EQ(self().GetSelfName(), "Bea");
}

TEST_F(NameChange, ThatCannotGoOutIsTriedAgainLaterUnlessANewerOneHasCome) {
    // Nobody has logged in yet, so neither name can be sent. After the login only the newer one
    // goes out.
    self().SetSelfAvatarAndName(3, "Ann");
    play(1);
    self().SetSelfAvatarAndName(4, "Bea");
    play(1);
    EXPECT_THAT(logged(), testing::ContainsRegex("Ann.*Bea"));
    EXPECT_THAT(logged(), testing::Not(testing::ContainsRegex("Bea.*Bea")));

    logIn();
    play(10);
    EXPECT_THAT(sent(), ElementsAre("Bea"));
    EXPECT_EQ(self().GetSelfName(), "Bea");
}

}  // namespace
