/*
 * Tests NetManager itself: logging in, choosing a host and port, refusing or sending requests,
 * handing out pushes and reporting failures. Most tests start with sendLogin(), which only
 * connects, or with logIn(), which also lets the login manager take the reply. What comes back is
 * gathered in two lists, replies in one and reasons for failure in the other, and compared in
 * order. Changes and faults given to the server are used up by the replies they apply to, so they
 * are set before the request is sent.
 */
#include <set>

#include "game/core/device_helper.h"
#include "game/data/local_storage.h"
#include "game/net/messages/pushes.h"
#include "game/net/net_error_code.h"
#include "tests/net/certificates.h"
#include "tests/net/net_fixture.h"

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;

namespace {

class NetManagerTest : public NetTest {
protected:
    // Without the login manager taking the reply: connected, but not logged in.
    Shared<S2C> sendLogin(const Credentials& credentials = {}, bool isReconnect = false) {
        Shared<S2C> reply;
        net().Login(credentials, isReconnect, [&](Shared<S2C> answer) { reply = answer; });
        // EXPECT and not ASSERT, as ASSERT returns without a value and this method has one to
        // return.
        EXPECT_TRUE(until([&] { return reply != nullptr; }));
        return reply;
    }

    void askByName() {
        net().Request(
            C2SGetGifts(), "S2CGetGifts", [this](Shared<S2C> reply) { heard.push_back(reply->type()); },
            [this](Reason reason) { reasons.push_back(reason); });
    }

    std::vector<std::string> heard;
    std::vector<Reason> reasons;
};

}  // namespace

TEST_F(NetManagerTest, TheLoginSaysWhoPlays) {
    const std::string udid = DeviceHelper::Instance().GetUDID();
    EXPECT_EQ(sendLogin()->type(), "S2CLogin");
    sendLogin({.fbToken = "t", .fbId = "f", .fbName = "Ann"}, true);
    const std::vector<Json> sent = server.requests("login");
    ASSERT_EQ(sent.size(), 2u);
    // Compared as text, so the order of the keys counts too. An empty fbName is left out, while
    // the other empty fields are sent as "".
    EXPECT_EQ(writeJson(sent[0]),
              R"({"udid":")" + udid +
                  R"(","fbToken":"","platform":1,"appleId":"","reconnect":0,"appVersion":77,"fbId":""})");
    EXPECT_EQ(writeJson(sent[1]), R"({"udid":")" + udid +
                                      R"(","fbToken":"t","platform":1,"appleId":"","reconnect":1,)"
                                      R"("appVersion":77,"fbId":"f","fbName":"Ann"})");
}

TEST_F(NetManagerTest, TheDigestOfTheScriptStaysUntilAnotherIsNamed) {
    // Each change is used for one login: the first reply names a digest, the second has none and
    // must leave the old one standing. Only a new NetManager starts empty.
    server.alter([](Json& reply) { reply["luaMd5"] = "abc"; }, "login");
    server.alter([](Json& reply) { reply.erase("luaMd5"); }, "login");
    sendLogin();
    EXPECT_EQ(net().scriptMd5, "abc");
    sendLogin();
    EXPECT_EQ(net().scriptMd5, "abc");
    NetManager::DestroySelf();
    EXPECT_EQ(net().scriptMd5, "");
}

TEST_F(NetManagerTest, ADeviceKeepsOneOfThePorts) {
    // Takes away the port set by the fixture, which would otherwise win over the choice by device.
    Options::set("server.port", nullptr);
    std::set<int> ports;
    for (int device = 0; device < 100; ++device) {
        const int port = NetManager::GetServerHostAndPort().port;
        // Drops the instance but not the storage, so the same port must come from what was stored.
        // The second drop, together with DeleteAll(), makes the next round a new device.
        DeviceHelper::DestroySelf();
        EXPECT_EQ(NetManager::GetServerHostAndPort().port, port);
        ports.insert(port);
        DeviceHelper::DestroySelf();
        LocalStorage::DeleteAll();
    }
    // With an even spread over four ports, the chance that 100 devices miss one is about 4 *
    // 0.75^100, or one in a million million.
    EXPECT_THAT(ports, ElementsAre(3010, 3011, 3012, 3013));
}

TEST_F(NetManagerTest, TheAlternateHostIsReachedOverTlsWhereThereIsOne) {
    // The switch alone changes nothing: with no alternate host named, the login still goes to the
    // usual server.
    LocalStorage::SetBool(LocalStorage::Key::UseAlternateHost, true, false);
    sendLogin();
    EXPECT_EQ(server.requests("login").size(), 1u);

    Certificate root("CN=game.example");
    GameServer alternate({.certificate = root.pem(), .key = root.key()});
    Options::set("server.alternate.host", "localhost");
    Options::set("server.alternate.thumbprint", root.thumbprint());
    // The connection goes to localhost, but the certificate is made out to game.example, so the
    // name to check has to be given separately.
    Options::set("server.alternate.targetHost", "game.example");
    // Read before a port is set, to see the default.
    EXPECT_EQ(NetManager::GetServerHostAndPort().port, 443);
    Options::set("server.alternate.port", alternate.port());
    sendLogin();
    EXPECT_EQ(alternate.requests("login").size(), 1u);
}

TEST_F(NetManagerTest, AFailedConnectionIsReported) {
    server.goAway();
    // No callback is given, so the log is the only place where the failure can be seen.
    net().Login({}, false, {});
    EXPECT_TRUE(until([this] { return logged().find("PomeloError_103: step:103, ") != std::string::npos; }));
}

TEST_F(NetManagerTest, RefusalsComeWithTheNextFrame) {
    // A request by name is heard only while its name has a handler, so an empty one is registered
    // to make the refusals visible.
    net().RegisterS2C("S2CGetGifts", feature, {});
    askByName();
    // The refusal must not arrive inside the call that asks, so callers can finish their own work
    // first.
    EXPECT_THAT(reasons, IsEmpty());
    frames(1);
    // Connected but not logged in, which gives the second reason. The notify sent in this state is
    // dropped without a report, and the server must not have seen it.
    sendLogin();
    askByName();
    net().Notify(C2SGetGifts());
    frames(1);
    net().Disconnect();
    logIn();
    net().Disconnect();
    askByName();
    frames(1);
    EXPECT_THAT(reasons, ElementsAre(Reason::NotConnected, Reason::NotLogin, Reason::NotConnected));
    EXPECT_THAT(server.requests("getGifts"), IsEmpty());
}

TEST_F(NetManagerTest, ARequestByNameIsHeardWhileSomebodyIsRegistered) {
    logIn();
    // Only the first of the two requests is dropped, so one would time out and the other be
    // answered. With no handler registered, neither is heard.
    server.misbehave({Fault::Drop}, "getGifts");
    askByName();
    askByName();
    catchUp();
    play(11);
    EXPECT_THAT(heard, IsEmpty());
    EXPECT_THAT(reasons, IsEmpty());

    net().RegisterS2C("S2CGetGifts", feature, [](Shared<S2C>) { FAIL() << "a reply is no push"; });
    // A request by name takes its reply by id, whatever type it has: the first is heard as
    // S2CRaid. Playing on past the waiting time shows that an answered request does not time out
    // as well.
    server.alter([](Json& reply) { reply["type"] = "S2CRaid"; }, "getGifts");
    askByName();
    askByName();
    catchUp();
    play(11);
    EXPECT_THAT(heard, ElementsAre("S2CRaid", "S2CGetGifts"));
    EXPECT_THAT(reasons, IsEmpty());
}

TEST_F(NetManagerTest, ANotifyReachesTheServer) {
    logIn();
    net().Notify(C2SGetGifts());
    // A notify has no reply to wait for, so a later request shows that the server has got it.
    catchUp();
    EXPECT_EQ(server.requests("getGifts").size(), 1u);
}

TEST_F(NetManagerTest, PushesGoToTheHandlersOfTheirName) {
    logIn();
    auto listen = [this](const Owner& owner, std::string name) {
        onPush<S2CPushGameMessage>(owner, [this, name](const S2CPushGameMessage& news) {
            heard.push_back(name + std::to_string(news.gameMessage->time));
        });
    };
    auto news = [](int time) {
        return Json{{"type", "S2CPushGameMessage"}, {"gameMessage", {{"time", time}}}};
    };
    auto other = std::make_unique<Feature>();
    // The same owner listens twice and is called twice, in the order of registration: a1, b1, a1.
    // Unregistering then takes away one of the two, and "b" has gone with its owner, which leaves
    // a2.
    listen(feature, "a");
    listen(*other, "b");
    listen(feature, "a");
    push(news(1));
    push({{"type", "S2CPushIslandMessage"}});
    other.reset();
    net().UnregisterS2C("S2CPushGameMessage", feature);
    push(news(2));
    EXPECT_THAT(heard, ElementsAre("a1", "b1", "a1", "a2"));
}

TEST_F(NetManagerTest, LogsAndReportsKeepSecrets) {
    sendLogin({.fbToken = "secret-1", .fbId = "f"});
    const std::string udid = DeviceHelper::Instance().GetUDID();
    logIn();
    // Has no type, so the whole message is reported as unrecognized. The secrets lie in an object
    // inside a list, which the masking has to reach.
    push({{"list", {{{"token", "secret-2"}, {"appleToken", "secret-3"}, {"udid", udid}, {"told", 1}}}}});
    EXPECT_THAT(logged(), HasSubstr("[NetManager] Request(): Route=connector.entryHandler.login, proto={"));
    // Shows that the report was written with its harmless fields, as the checks below would also
    // pass on an empty log.
    EXPECT_THAT(logged(), testing::ContainsRegex("ProtocolError: Unrecognized protocol: .*\"told\":1"));
    EXPECT_THAT(logged(), Not(HasSubstr("secret-")));
    EXPECT_THAT(logged(), Not(HasSubstr(udid)));
}

TEST_F(NetManagerTest, EveryFailureHasAText) {
    auto text = [](const char* key) { return LocaleManager::L(key); };
    EXPECT_EQ(NetErrorCode::getDescription(30), text("error_popup_30"));
    EXPECT_EQ(NetErrorCode::getDescription(-100), text("error_popup_no_internet"));
    // A code without a text of its own gets the general one, with the number filled in.
    EXPECT_EQ(NetErrorCode::getDescription(421), LocaleManager::FillIn(text("error_popup_unknown"), {"421"}));
    EXPECT_EQ(NetManager::timeOutText(Reason::Timeout), text("error_popup_timeout"));
    EXPECT_EQ(NetManager::timeOutText(Reason::NotConnected), text("error_popup_90001"));
    EXPECT_EQ(NetManager::timeOutText(Reason::NotLogin), text("error_popup_no_internet"));
    NetManager::showTimeOutPop(Reason::Timeout);
    EXPECT_EQ(ui().PopupCount(), 1);
}
