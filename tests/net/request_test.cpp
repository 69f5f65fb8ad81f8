/*
 * Tests how requests end: with a reply, an error, a time-out, a refusal, or silence once their
 * owner is gone. Each test runs logged in and collects the endings as words in one list, so a
 * missing, doubled or misplaced ending shows. catchUp() brings in what the server has sent, while
 * play() moves time on to let waits run out. The same is checked for the spinner, for flows that
 * await a request, and for NetRequestProcessor.
 */
#include "game/net/messages/debug.h"
#include "game/net/messages/slot.h"
#include "game/net/net_request_processor.h"
#include "game/net/protocol_sequencer.h"
#include "tests/net/net_fixture.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class RequestTest : public NetTest {
protected:
    void SetUp() override { logIn(); }

    // Sorts the endings from best to worst: an answer that did not succeed but holds a message is
    // an error from the server, and one without a message has only its reason.
    template <class R = S2CGetGifts>
    void ask(const Owner& owner, RequestOptions options = {}, const C2S& c2s = C2SGetGifts()) {
        auto note = [this](const Answer<R>& answer) {
            ends.push_back(answer.succeeded()                 ? "reply"
                           : answer                           ? "error " + std::to_string(answer->errorCode)
                           : answer.reason == Reason::Timeout ? "time-out"
                                                              : "refused");
        };
        request<R>(owner, c2s, note, options);
    }

    // Puts replies and failures in the same list, the failures marked with "no".
    std::unique_ptr<NetRequestProcessor> processor(bool atOnce, bool whenSlow) {
        return NetRequestProcessor::Create(
            std::make_shared<C2SGetGifts>(),
            [this](const std::string& name) { ends.push_back("no " + name); }, "S2CGetGifts",
            [this](Shared<S2C> reply) { ends.push_back(reply->type()); }, atOnce, 10, whenSlow);
    }

    void leaveUnanswered(int times = 1) { server.misbehave({Fault::Drop}, "getGifts", times); }

    std::vector<std::string> ends;
};

}  // namespace

TEST_F(RequestTest, EndsExactlyOnceWhateverTheServerDoes) {
    // The change is captured by value at both levels, since the inner functions run after this
    // call has returned.
    auto altered = [this](Json change) {
        return [this, change] {
            server.alter([change](Json& reply) { reply.merge_patch(change); }, "getGifts");
        };
    };
    auto faulty = [this](Fault fault) { return [this, fault] { server.misbehave(fault, "getGifts"); }; };
    const std::pair<std::function<void()>, const char*> cases[] = {
        {[] {}, "reply"},
        {altered({{"errorCode", 30}}), "error 30"},
        {altered({{"type", "S2CRaid"}}), "time-out"},
        {altered({{"type", "S2CNothing"}}), "time-out"},
        {altered({{"type", nullptr}}), "time-out"},
        {faulty({Fault::Drop}), "time-out"},
        {faulty({Fault::Garble}), "time-out"},
        {faulty({Fault::Push}), "reply"},
        {faulty({Fault::Twice}), "reply"},
    };
    for (auto& [prepare, end] : cases) {
        ends.clear();
        prepare();
        ask(feature, {.spinner = Spinner::AtOnce});
        EXPECT_TRUE(spinnerShows());
        catchUp();
        // Outlasts the waiting time, so that a second ending after the reply would be caught.
        play(11);
        EXPECT_THAT(ends, ElementsAre(end));
        EXPECT_FALSE(spinnerShows());
    }
}

TEST_F(RequestTest, EachOfTwoGetsItsOwnPushWhichIsNewsToNobody) {
    int news = 0;
    onPush<S2CGetGifts>(feature, [&](const S2CGetGifts&) { ++news; });
    for (const Fault::Kind kind : {Fault::Push, Fault::Twice}) {
        ends.clear();
        server.misbehave({kind}, "getGifts", 2);
        // Marks only the first reply. If its second copy answered the second request, the list
        // would hold "error 30" twice.
        server.alter([](Json& reply) { reply["errorCode"] = 30; }, "getGifts");
        ask(feature);
        ask(feature);
        catchUp();
        EXPECT_THAT(ends, ElementsAre("error 30", "reply"));
        EXPECT_EQ(news, 0);
    }
    // With no request waiting, the same message is news again.
    push({{"type", "S2CGetGifts"}});
    EXPECT_EQ(news, 1);
}

TEST_F(RequestTest, AReplyAfterTheTimeOutIsDropped) {
    // Runs out in the step below, before the reply is looked at. The reply then comes in during
    // catchUp() and must not add a second ending.
    ask(feature, {.timeout = 0.001});
    App::step(0.002);  // less than a fixed step: no package is taken
    catchUp();
    EXPECT_THAT(ends, ElementsAre("time-out"));
}

TEST_F(RequestTest, AStaleOrEmptySpinIsNoAnswer) {
    C2SSpin spin;
    spin.bet = 1;
    spin.seq = ProtocolSequencer::SpinSeq();
    // Spoils the first of the two replies. It ends as a time-out as soon as it arrives, ahead of
    // the good reply to the second.
    server.alter([](Json& reply) { reply.erase("spinResult"); }, ".spin");
    ask<S2CSpin>(feature, {}, spin);
    ask<S2CSpin>(feature, {}, spin);
    catchUp();
    // Moves the counter past the number in the request, so the reply to it is now out of date.
    ProtocolSequencer::AddSequence(ProtocolSequencer::Spin);
    ask<S2CSpin>(feature, {}, spin);
    catchUp();
    EXPECT_THAT(ends, ElementsAre("time-out", "reply", "time-out"));
}

TEST_F(RequestTest, WhatOnlyTestersMayAskIsRefused) {
    ask<S2CDebug>(feature, {}, C2SDebugBeAttack());
    frames(1);
    EXPECT_THAT(ends, ElementsAre("refused"));
}

TEST_F(RequestTest, EndsWithItsOwner) {
    auto owner = std::make_unique<Feature>();
    // Covers the first request only; the second is answered, but its owner is gone by then.
    leaveUnanswered();
    ask(*owner, {.spinner = Spinner::AtOnce});
    ask(*owner, {.spinner = Spinner::WhenSlow});
    owner.reset();
    frames(1);
    EXPECT_FALSE(spinnerShows());
    catchUp();
    // Long enough for the slow spinner to have appeared if its request were still alive. The next
    // step passes the time-out as well.
    play(3);
    EXPECT_FALSE(spinnerShows());
    play(8);
    EXPECT_THAT(ends, IsEmpty());
}

TEST_F(RequestTest, OnlyASlowAnswerShowsTheSpareSpinner) {
    leaveUnanswered(2);
    ask(feature, {.spinner = Spinner::WhenSlow, .timeout = 2});
    // 150 steps of 0.02 make 3 seconds. The time-out falls at 2, just when the spinner would be
    // due, and must win.
    for (int frame = 0; frame < 150; ++frame) {
        App::step(0.02);
        ASSERT_FALSE(spinnerShows());
    }
    ask(feature, {.spinner = Spinner::WhenSlow, .timeout = 4});
    // The spinner is due after 2 seconds: not there at 1.9, there at 2.1, and gone at 4.1 with the
    // time-out at 4.
    play(1.9);
    EXPECT_FALSE(spinnerShows());
    play(0.2);
    EXPECT_TRUE(spinnerShows());
    play(2);
    EXPECT_FALSE(spinnerShows());
    EXPECT_THAT(ends, ElementsAre("time-out", "time-out"));
}

// The new connection counts its requests from 1 again, while those of the old one still wait.
TEST_F(RequestTest, ThoseOfALostConnectionTimeOutBesideThoseOfTheNext) {
    constexpr int each = 30;
    leaveUnanswered(each);
    // The long wait keeps these alive while the link is lost and made again.
    for (int i = 0; i < each; ++i) ask(feature, {.timeout = 30});
    catchUp();
    server.dropConnections();
    // Waits for the second login first, as IsLogin() alone could still be true from the first.
    ASSERT_TRUE(until([this] { return server.requests("login").size() == 2; }));
    ASSERT_TRUE(until([] { return LoginManager::Instance().IsLogin(); }));
    for (int i = 0; i < each; ++i) ask(feature, {.timeout = 30});
    catchUp();
    // If ids were matched across connections, some of these replies would end old requests. The
    // old ones must end by time-out alone.
    EXPECT_EQ(ends, std::vector<std::string>(each, "reply"));
    ends.clear();
    play(31);
    EXPECT_EQ(ends, std::vector<std::string>(each, "time-out"));
}

TEST_F(RequestTest, AFlowGoesOnWithTheAnswerAndMayDropTheLink) {
    // The list is a parameter and not a capture, because a coroutine's captures live in the
    // lambda, which is gone after this statement.
    Routine routine = run(feature, [](std::vector<std::string>& ends) -> Flow<> {
        auto gifts = co_await request<S2CGetGifts>(C2SGetGifts(), {.spinner = Spinner::AtOnce});
        // The spinner must be hidden before the flow goes on.
        ends.push_back(gifts.succeeded() && !spinnerShows() ? "reply" : "?");
        // The next request reaches a new NetManager that has no connection, so it is refused with
        // that text.
        NetManager::DestroySelf();
        gifts = co_await request<S2CGetGifts>(C2SGetGifts());
        ends.push_back(gifts.errorText());
    }(ends));
    ASSERT_TRUE(until([&] { return !routine.isRunning(); }));
    EXPECT_THAT(ends, ElementsAre("reply", LocaleManager::L("error_popup_90001")));
}

TEST_F(RequestTest, AProcessorThatSendsAgainLeavesNoSpinnerBehind) {
    for (bool atOnce : {true, false}) {
        ends.clear();
        auto gifts = processor(atOnce, !atOnce);
        leaveUnanswered();
        gifts->Process();
        EXPECT_EQ(spinnerShows(), atOnce);
        play(2.5);
        EXPECT_TRUE(spinnerShows());
        // Sends again while the first request is still waiting. The second is answered at once,
        // the first then times out, and the spinner must be gone after both.
        gifts->Process();
        catchUp();
        play(11);
        EXPECT_FALSE(spinnerShows());
        push({{"type", "S2CGetGifts"}});  // heard once: it has registered once
        EXPECT_THAT(ends, ElementsAre("S2CGetGifts", "no S2CGetGifts", "S2CGetGifts"));
    }
}

TEST_F(RequestTest, AReleasedProcessorHidesItsSpinnerAndSaysNoMore) {
    auto gifts = processor(true, false);
    gifts->Process();
    gifts->Release();
    // Does nothing after the release, which is why the server counts one request.
    gifts->Process();
    frames(1);
    EXPECT_FALSE(spinnerShows());
    push({{"type", "S2CGetGifts"}});
    play(11);
    EXPECT_THAT(ends, IsEmpty());
    EXPECT_EQ(server.requests("getGifts").size(), 1u);
}

TEST_F(RequestTest, AProcessorMayBeDroppedByItsOwnCallback) {
    std::unique_ptr<NetRequestProcessor> gifts;
    // The callback destroys the processor that is calling it, so nothing of the processor may be
    // used after the call. The spinner has to be hidden all the same.
    gifts = NetRequestProcessor::Create(
        nullptr, {}, "S2CGetGifts", [&](Shared<S2C>) { gifts.reset(); }, true);
    gifts->Process(std::make_shared<C2SGetGifts>());
    ASSERT_TRUE(until([&] { return !gifts; }));
    EXPECT_FALSE(spinnerShows());
}
