#pragma once

#include "game/activities/activity_manager.h"
#include "game/data/tables/card_tables.h"

// The album of a season. Without one its cards are known by their id only.
class SeasonCardActivity : public ActivityBase {
public:
    static constexpr int activityTypeId = 31;

    static SeasonCardActivity* getCurSeasonCardActivity() {  // none between two seasons
        return dynamic_cast<SeasonCardActivity*>(
            ActivityManager::Instance().getActivityByType(activityTypeId));
    }

    static Shared<TableCard> getCardById(int32_t cardId) {
        auto card = std::make_shared<TableCard>();
        card->id = cardId;
        card->expired = true;
        return card;
    }
    static Shared<TableCardPack> getCardPackById(int32_t /*cardPackId*/) { return nullptr; }
};
