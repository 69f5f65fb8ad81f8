/*
 * Asks for a missing card as a player bound to Facebook and reads what the services received.
 */
#include "game/cards/album/card_item_popup_controller.h"
#include "game/data/table_manager.h"
#include "tests/social/social_test.h"

namespace {

using CardAsking = SocialTest;

TEST_F(CardAsking, APlayerWithFacebookPostsALinkToTheMissingCard) {
    ASSERT_TRUE(bindsFacebook());
    CardItemPopupController::createAndPopup(TableManager::GetCardById(102), false, nullptr);
    rest();
    tap("askNode");
    Alert::press("Post");
    rest();
    // A service's log that can't be read counts as empty text, so the expectation fails instead of
    // the lookup.
    const auto told = [](const char* service) {
        return Files::read(fmt::format("{}/services/{}.jsonl", App::options().data, service)).value_or("");
    };
    EXPECT_THAT(told("facebook"), HasSubstr("card_102"));
    EXPECT_THAT(told("analytics"), HasSubstr("card_ask_success"));
    EXPECT_EQ(ui().PopupCount(), 0);
}

}  // namespace
