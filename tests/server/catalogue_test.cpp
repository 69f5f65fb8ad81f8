#include "game/net/net_error_code.h"
#include "tests/messages/samples.h"
#include "tests/server/realm_test.h"

class CatalogueTest : public RealmTest {
protected:
    CatalogueTest() : RealmTest(3, {{"testers", true}}) {}
};

// The samples hold every request of the game, with values that fit no player.
TEST_F(CatalogueTest, EveryRequestHasARouteThatAnswersWithAKnownReply) {
    for (const MessageSample& sample : samples()) {
        if (sample.route.empty() || sample.name == "C2SGetAdConfig") continue;  // an old form that isn't sent
        Request request{realm.login({{"udid", sample.name}}), sample.body, realm};
        const Json reply = Route::answer(sample.route, request);
        ASSERT_TRUE(reply.is_object()) << sample.route;

        const Str type = as<Str>(member(reply, "type"));  // a notify has none
        EXPECT_TRUE(type.empty() || S2C::Create(type)) << sample.route << " answers with " << type;
        EXPECT_NE(member(reply, "errorCode"), Json(int{NetErrorCode::Common::PROMISE_ERROR})) << sample.route;
    }
}
