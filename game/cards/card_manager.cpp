#include "game/cards/card_manager.h"

#include "game/core/not_built.h"
#include "game/core/server_clock.h"
#include "game/data/config_manager.h"
#include "game/data/profile_manager.h"

bool CardManager::Unlocked() const {
    return KProfileManager::Instance().IslandId() >= ConfigManager::Instance().cardOpenIsland;
}

Items CardManager::getWildCardList() const {
    Items wildCards{std::vector<Shared<Item>>()};
    if (const Items* bag = KProfileManager::Instance().getBagItemList())
        for (const auto& item : *bag)
            if (item && item->itemType == ItemType::WildCard && item->expiredTime > ServerClock::now())
                wildCards.push_back(item);
    return wildCards;
}

int CardManager::getCardChestRedDot() const {
    notBuilt(Feature::Cards);
    return 0;
}

int CardManager::getNewCardCount() const {
    notBuilt(Feature::Cards);
    return 0;
}

void CardManager::clearNewCardCount() { notBuilt(Feature::Cards); }
