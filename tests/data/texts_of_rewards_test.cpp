/*
 * Checks the texts by which rewards are shown: the amount of an item multiplied by the bet, and
 * the labels of what a box may hold. The labels are fields of the parsed items, so an activity
 * that changes them is put into ActivityManager before the JSON is parsed. The fixture resets the
 * texts before each test and releases the activities after it.
 */
#include <fmt/format.h>

#include "game/activities/activity_manager.h"
#include "game/activities/boosts/cards_boom_activity.h"
#include "game/data/records/activity_data.h"
#include "game/data/records/activity_type.h"
#include "game/data/records/reward.h"
#include "game/data/records/reward_box.h"
#include "game/ui/locale/locale_manager.h"
#include "tests/app_test.h"

namespace {

class RewardTexts : public AppTest {
protected:
    RewardTexts() { LocaleManager::Instance().ResetTexts(); }
    ~RewardTexts() override { ActivityManager::Release(); }
};

TEST_F(RewardTexts, OfASpinCountTheBetIn) {
    // 250,000,000 times 40 is more than 32 bits can hold.
    EXPECT_EQ(Item(ItemType::Coin, 250'000'000).DisplayText(40), "10,000,000,000");
    EXPECT_EQ(Item::ITEM_SHIELD->DisplayText(1), "1 Shield");
    EXPECT_EQ(Item::ITEM_SHIELD->DisplayText(3), "3 Shields");
    EXPECT_EQ(Item::ITEM_SPINS->DisplayText(2), "20 Spins");
    EXPECT_EQ(Item::ITEM_RAID->DisplayText(5), "Raid");
    // The product doesn't fit into 64 bits, and the text is left empty where a wrapped number
    // would mislead.
    EXPECT_EQ(Item(ItemType::Gem, INT64_MAX).DisplayText(5), "");
}

TEST_F(RewardTexts, OfABoxSayWhatItMayHold) {
    // The five labels belong to itemRandom1 to itemRandom5; itemRandom0 doesn't show. For coins
    // the first range counts, from its lowest to its highest value.
    const auto box = RewardBox::parse(parseJson(R"({"itemId": 4, "itemRandomCount": 5,
        "itemRandom0": {"itemType": 2},
        "itemRandom1": {"itemType": 0, "itemRanges": [{"itemRange": [5000, 20000, 100000]}, {"itemRange": [1]}]},
        "itemRandom2": {"itemType": 6, "itemRanges": [{"itemRange": [7]}], "wildCardId": 1, "wildCardInCount": 2},
        "itemRandom3": {"itemType": 6, "itemRanges": [], "wildCardId": 0, "wildCardInCount": 2},
        "itemRandom4": {"itemType": 7, "equipCount": 3},
        "itemRandom5": {"itemType": 13}})"));
    std::vector<std::string> shown;
    for (const auto& item : box->boxItems)
        shown.push_back(fmt::format("{} {}", std::string(item->itemValue), item->jokeCardValue));
    // The number at the end is wildCardInCount, but only with a wildCardId other than 0: the
    // second item has 2, the third 0.
    EXPECT_EQ(shown, (std::vector<std::string>{"5,000-100K\nCoins 0", "7x\nCards 2", "0x\nCards 0",
                                               "3x\nEquipment 0", " 0"}));
}

TEST_F(RewardTexts, OfABoxCountHalfAsManyCardsAgainInACardsBoom) {
    auto boom = std::make_unique<CardsBoomActivity>();
    boom->onInit({{"activityId", 1}, {"activityType", ActivityType::CARDS_BOOM}, {"endTime", -1}});
    boom->setActivityData(ActivityData::Parse(Json{{"activityStatus", 1}}));
    ActivityManager::Instance().getActivityMap()[1] = std::move(boom);
    // 7 cards and half as many again are 10.5, rounded down to 10.
    EXPECT_EQ(BoxItem::parse(parseJson(R"({"itemType": 6, "itemRanges": [{"itemRange": [7]}]})"))->itemValue,
              "10x\nCards");
}

}  // namespace
