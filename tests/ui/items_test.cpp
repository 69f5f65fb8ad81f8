/*
 * Checks how a reward is shown: the text for its count and the icon for its type, size and id.
 * Icons are compared with sprites taken by name from the common atlas. For items that belong to an
 * event, the activity manager supplies the details, so some tests fill it first.
 */
#include "game/activities/activity_manager.h"
#include "game/content/atlas_loader.h"
#include "game/ui/ui_util.h"
#include "tests/ui/ui_test.h"

namespace {

class ItemsTest : public UiTest {
protected:
    using enum ItemType;

    // The tests write into this singleton, and what they leave there would change the texts and
    // icons of later ones.
    ~ItemsTest() override { ActivityManager::Release(); }

    Ref<Atlas> common = AtlasLoader::Instance().GetAtlas(AtlasLoader::AtlasName::Common);
};

TEST_F(ItemsTest, CountTexts) {
    // The kind decides whether a count is shown: a shield hides it unless the last argument asks
    // for it, and a jigsaw token shows 2 but not 1.
    EXPECT_EQ(UIUtil::getItemCountValue(Shield, 3), "");
    EXPECT_EQ(UIUtil::getItemCountValue(Shield, 3, 0, true), "3");
    EXPECT_EQ(UIUtil::getItemCountValue(JIGSAW_TOKEN, 1), "");
    EXPECT_EQ(UIUtil::getItemCountValue(JIGSAW_TOKEN, 2), "2");
    EXPECT_EQ(UIUtil::getItemCountValue(EasterEgg, 2), "x2");
    EXPECT_EQ(UIUtil::getItemCountValue(Spins, 10000), "10,000");
    // The form for activities shortens 10,000 but leaves 9,999 whole.
    EXPECT_EQ(UIUtil::getActivityItemCountValue(Spins, 10000), "10K");
    EXPECT_EQ(UIUtil::getActivityItemCountValue(Spins, 9999), "9,999");

    // The key 7 is the item's id, given as the third argument below. Id 8 has no entry and so gets
    // an empty text.
    ActivityManager::Instance().itemToActivityAllCfg =
        parseJson(R"({"7": {"activityType": 25, "stageLength": 30}})");
    EXPECT_EQ(UIUtil::getItemCountValue(ItemToActivity, 1, 7), "30 stages");
    EXPECT_EQ(UIUtil::getItemCountValue(ItemToActivity, 1, 8), "");
}

TEST_F(ItemsTest, Icons) {
    // An id need not be the number of its picture: gift box 0 gets picture 1, and gift box 15 gets
    // picture 10.
    struct {
        ItemType type;
        bool big;
        int id;
        const char* sprite;
    } cases[] = {
        {Coin, false, 0, "reward_icon_coin"},
        {Coin, true, 0, "reward_icon_coin_big"},
        {GiftBox, true, 0, "reward_icon_giftbox1"},  // which has no big one
        {GiftBox, false, 15, "reward_icon_giftbox10"},
        {Box, false, 77, "reward_icon_box_default"},  // not downloaded
        {ItemToActivity, false, 7, "reward_icon_activity_item_default"},
        {EasterEgg, false, 3, "reward_icon_egg3"},
    };
    for (auto& c : cases) {
        // Without this, a name missing from the atlas could equal a missing icon, and the case
        // would pass on two nulls.
        ASSERT_TRUE(common->sprite(c.sprite)) << c.sprite;
        EXPECT_EQ(UIUtil::getItemSprite(c.type, c.big, c.id), common->sprite(c.sprite)) << c.sprite;
    }
    EXPECT_FALSE(UIUtil::getItemSprite(Shield));
    // These two had to make do with a default picture above.
    EXPECT_TRUE(UIUtil::needLoading(Box, 77));
    EXPECT_TRUE(UIUtil::needLoading(ItemToActivity, 7));
    EXPECT_FALSE(UIUtil::needLoading(Coin, 0));
}

TEST_F(ItemsTest, EveryIconThatAKindNamesIsDrawn) {
    // The check runs both ways: an icon must be missing exactly where the kind names no sprite.
    for (int type = 0; type < 700; ++type)
        EXPECT_EQ(!UIUtil::getItemSprite(ItemType(type), false, 1), itemKind(ItemType(type)).sprite.empty())
            << type;
}

TEST_F(ItemsTest, AnEventShowsItsOwnToken) {
    // Has a picture for Token alone. Its null for other types sends the search on to the common
    // atlas, as Token2 shows.
    struct Wheel : ActivityBase {
        Ref<Sprite> token;
        Ref<Sprite> getRewardIcon(ItemType type, bool, int) const override {
            return type == Token ? token : nullptr;
        }
    };
    auto wheel = std::make_unique<Wheel>();
    wheel->token = common->sprite("common_star");
    ActivityManager::Instance().getActivityMap()[1] = std::move(wheel);
    EXPECT_EQ(UIUtil::getItemSprite(Token), common->sprite("common_star"));
    EXPECT_EQ(UIUtil::getItemSprite(Token2), common->sprite("reward_icon_token2"));
}

}  // namespace
