/*
 * Checks the sums behind card trades and set boosts on plain values, without a running game.
 */
#include <gmock/gmock.h>

#include "game/cards/opening/completion_popups.h"
#include "game/cards/trade/card_data_helper.h"

namespace {

using Picks = std::map<int32_t, int32_t>;

TEST(CardSelection, PicksTheCheapestAndGivesBackTheExcess) {
    // First case: from the cheapest up, 1+1+2+3 = 7 stars for a price of 5, so the 2-star card
    // goes back.
    const struct {
        int price;
        std::vector<ItemCardData> spare;
        Picks picked;
        int stars;
    } cases[] = {
        {5, {{1, 1, 2}, {2, 2, 1}, {3, 3, 2}}, {{1, 2}, {3, 1}}, 5},
        {4, {{1, 1, 1}, {5, 5, 1}}, {{1, 1}, {5, 1}}, 6},
        {3, {{1, 1, 5, true}, {2, 2, 2}}, {{2, 2}}, 4},
        {10, {{2, 2, 3}}, {{2, 3}}, 6},
        {5, {{1, 1, 1}, {2, 2, 1}, {5, 5, 1}}, {{5, 1}}, 5},
    };
    for (const auto& one : cases) {
        CardDataHelper selection(one.spare, one.price);
        selection.autoSelect();
        EXPECT_EQ(Picks(selection.picked()), one.picked);
        EXPECT_EQ(selection.getTotalStar(), one.stars);
    }
}

// Four 2-star copies cover 7. By hand two go, and the 5 asked of card 3 become its single copy: 4
// + 3 = 7, so nothing more fits.
TEST(CardSelection, AChangeByHandKeepsTheAutomaticPicks) {
    CardDataHelper selection({{2, 2, 5}, {3, 3, 1}}, 7);
    selection.autoSelect();
    selection.updateManual(2, -2);
    selection.updateManual(3, 5);
    selection.clearAutoSelect();
    EXPECT_EQ(Picks(selection.picked()), (Picks{{2, 2}, {3, 1}}));
    EXPECT_FALSE(selection.canAddCard());
}

TEST(CardSetBoost, TheAmountWithoutItIsExact) {
    EXPECT_EQ(CardPackCompletePopupController::unboosted(1200, 20), 1000);
    // 75 with 30% more is 97.5, rounded to 98; 98 / 1.3 = 75.4 has to come back as 75.
    EXPECT_EQ(CardPackCompletePopupController::unboosted(98, 30), 75);
}

}  // namespace
