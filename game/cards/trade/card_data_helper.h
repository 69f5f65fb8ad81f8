#pragma once

#include <cstdint>
#include <vector>

#include "game/data/records/record.h"

struct TableCard;

// The spare copies of one card, and how many of them are picked.
struct ItemCardData {
    int cardId = 0;
    int star = 0;
    int totalCount = 0;
    bool rare = false;  // picked only by hand
    int manulCount = 0;
    int autoCount = 0;

    int selectCount() const { return manulCount + autoCount; }
};

// Which spare cards are picked to pay for a box.
class CardDataHelper {
public:
    static std::vector<ItemCardData> spareCopies();  // the player's, the cheapest first
    CardDataHelper(std::vector<ItemCardData> spare = {}, int needStar = 0);

    const std::vector<ItemCardData>& cards() const { return cards_; }
    int64_t getTotalStar() const { return totalStar; }
    bool canAddCard() const { return totalStar < totalNeedStar; }

    void autoSelect();  // the cheapest up to the price; then what makes up the excess goes back
    void clearAutoSelect();
    void updateManual(int cardId, int count);  // so many more or fewer; all picks count as made by hand then

    Map<int32_t, int32_t> picked() const;  // copies by card

private:
    void pickUpToPrice();
    bool giveBack(const std::vector<int>& starLevels);

    std::vector<ItemCardData> cards_;
    int64_t totalStar = 0;
    int totalNeedStar = 0;
};
