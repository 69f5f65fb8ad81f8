// Rewards, cards and equipment: what the profile holds piece by piece.
#include <algorithm>

#include "game/activities/battle_pass/battle_pass_activity.h"
#include "game/analytics/log_manager.h"
#include "game/cards/card_manager.h"
#include "game/core/event_manager.h"
#include "game/core/saturate.h"
#include "game/data/profile_manager.h"
#include "game/data/table_manager.h"
#include "game/pets/merge/merge_manager.h"
#include "game/pets/pet_manager.h"

namespace {

// A card that the table doesn't know brings no stars and no marks, but is still logged.
void welcomeNewCard(int32_t cardId, std::string_view reason) {
    if (const auto card = TableManager::GetCardById(cardId)) {
        KProfileManager::Instance().AddStars(card->starLevel, true);
        // The pack's number is the card's without its last two digits: card 1203 belongs to pack
        // 12.
        CardManager::Instance().addCardPackNew(cardId / 100);
        CardManager::Instance().addCardNew(cardId);
        EventManager::Instance().TriggerEvent(EventKeys::OnGetNewCard);
    }
    LogManager::Instance().logGetNewCard(cardId, 1, reason);
}

void recordGoldenCard(const Item& item, std::string_view reason) {
    // The card itself is the first item held inside; without it there is nothing to log.
    if (item.items.empty() || !item.items[0]) return;
    const int32_t cardId = item.items[0]->itemId;
    // A count of 0 or 1 is logged as new, so a card that the album already counts once still
    // passes.
    const bool isNew = KProfileManager::Instance().GetCardCount(cardId) < 2;
    LogManager::Instance().logGoldenCardGet(cardId, isNew, reason);
}

void addToPets(const Item& item, std::string_view reason) {
    PetManager& pets = PetManager::Instance();
    const auto count = static_cast<int32_t>(item.itemCount);
    if (item.itemType == ItemType::Pet) pets.addPetFromItem(item);
    else if (item.itemType == ItemType::PetExp) pets.addPetExp(count, reason);
    else pets.addPetFoodComm(count, reason);
}

}  // namespace

// Credits only the listed types and passes over the others, null items included. The result tells
// whether the list had entries, not whether one was credited.
bool KProfileManager::addRewardItems(const List<Shared<Item>>& items, std::string_view reason) {
    constexpr ItemType claimed[] = {ItemType::Coin, ItemType::Spins,  ItemType::Gem,
                                    ItemType::Pet,  ItemType::PetExp, ItemType::PetFoodComm};
    for (const auto& item : items)
        if (item && std::ranges::count(claimed, item->itemType)) credit(item, reason);
    return !items.empty();
}

void KProfileManager::addOneRewardItem(const Shared<Item>& item, std::string_view reason) {
    if (!item) return;
    credit(item, reason);
    // Only this way of crediting a single item reports its spins as flown in; addRewardItems()
    // doesn't.
    if (item->itemType == ItemType::Spins) onSpinsFlownIn(static_cast<int32_t>(item->itemCount));
}

// The kind of the item decides where it goes. Branches that return leave any logging to the method
// they call, while those that break reach the common log entry at the end. The item must not be
// null, which both callers check.
void KProfileManager::credit(const Shared<Item>& item, std::string_view reason) {
    const auto count = static_cast<int32_t>(item->itemCount);
    switch (itemKind(item->itemType).credit) {
        case Credit::Counter:
            if (item->itemType == ItemType::Spins) AddSpins(count, false, {}, reason);
            else if (item->itemType == ItemType::Star) AddStars(count);
            else gain(item->itemType, item->itemType == ItemType::Coin ? item->itemCount : count, reason);
            return;
        case Credit::Pet: return addToPets(*item, reason);
        case Credit::Card: return recordGoldenCard(*item, reason);
        case Credit::EventItem: return addItemToActivity(item);
        case Credit::Announce: announce(item->itemType); break;
        case Credit::None: break;
    }
    LogManager::Instance().logPropGet(item->itemType, item->itemCount, reason);
}

void KProfileManager::addItemToActivity(const Shared<Item>& item) {
    if (_profile) _profile->activityItems.push_back(item);
}

void KProfileManager::removeItemToActivity(int32_t itemId, int64_t guid) {
    if (!_profile) return;
    auto& items = _profile->activityItems;
    const auto found = std::ranges::find_if(items, [&](const Shared<Item>& item) {
        // Several items can share an id, so the guid must match too. At most one entry is removed.
        return item && item->itemId == itemId && item->guid == guid;
    });
    if (found != items.end()) items.erase(found);
}

// Cards of a season lie in an album of their own. The result is null without a profile, and also
// while that album hasn't been created, so callers must check it.
Shared<CardData> KProfileManager::albumOf(int32_t cardId) const {
    if (!_profile) return nullptr;
    return TableCard::isOfSeason(cardId) ? _profile->seasonCardData : _profile->cardData;
}

int32_t KProfileManager::GetCardCount(int32_t cardId) const {
    const auto album = albumOf(cardId);
    return album ? album->GetCardCount(cardId) : 0;
}

void KProfileManager::AddCard(int32_t cardId, int32_t cnt, std::string_view reason) {
    if (!_profile) return;
    // The album that the card belongs to is created here when needed; albumOf() is used below
    // without a check.
    if (TableCard::isOfSeason(cardId) && !_profile->seasonCardData)
        _profile->seasonCardData = SeasonCardData::defaultData();
    if (!TableCard::isOfSeason(cardId) && !_profile->cardData)
        _profile->cardData = std::make_shared<CardData>();
    // Must be asked before the card is added, as it would be found afterwards in any case. What
    // counts is whether the album has an entry for the id, whatever its count.
    const bool isNew = std::ranges::count(albumOf(cardId)->cards, cardId, &CardData::Card::id) == 0;
    albumOf(cardId)->AddCard(cardId, cnt, reason);
    if (isNew) welcomeNewCard(cardId, reason);
    // Repeated cards count for the task as well, with their full number.
    if (auto* battlePass = BattlePassActivity::getBattlePassActivity()) battlePass->updateCardGetTask(cnt);
}

void KProfileManager::CostCard(int32_t cardId, int32_t cnt) {
    // Unlike AddCard(), this creates no album: without one there is nothing to take from.
    if (const auto album = albumOf(cardId)) album->CostCard(cardId, cnt);
}

void KProfileManager::UpdateCard(int32_t cardId, int32_t cnt) {
    if (const auto album = albumOf(cardId)) album->UpdateCard(cardId, cnt);
}

List<int32_t> KProfileManager::getSpareCardIdList() const {
    // No profile gives a null list, while a profile without spare cards gives an empty one.
    if (!_profile) return nullptr;
    List<int32_t> spare = std::vector<int32_t>();
    if (_profile->cardData) spare = _profile->cardData->getSpareCardIdList();
    if (!_profile->seasonCardData) return spare;
    for (int32_t id : _profile->seasonCardData->getSpareCardIdList())
        if (!std::ranges::count(spare, id)) spare.push_back(id);
    return spare;
}

Shared<CardsForChestInfo> KProfileManager::getCardForChestInfo(int32_t boxId) const {
    if (_profile)
        if (const auto known = _profile->cardsForChestInfoDic.find(boxId);
            known != _profile->cardsForChestInfoDic.end())
            return known->second;
    // An unknown box gets a fresh record that isn't stored. Changes to it last only if they are
    // handed to updateCardsForChestInfo().
    return std::make_shared<CardsForChestInfo>();
}

void KProfileManager::updateCardsForChestInfo(int32_t boxId, Shared<CardsForChestInfo> info) {
    if (_profile) _profile->cardsForChestInfoDic[boxId] = std::move(info);
}

void KProfileManager::AddEquip(int32_t equipId, int32_t cnt) {
    if (!_profile) return;
    auto& bag = _profile->bagData;
    const auto known =
        std::ranges::find_if(bag, [&](const auto& piece) { return piece && piece->itemId == equipId; });
    // The bag has one entry for each equipment id, so a repeated piece only raises its count,
    // which stops at the limit instead of overflowing.
    if (known != bag.end()) (*known)->itemCount = saturatedSum((*known)->itemCount, cnt);
    else bag.push_back(std::make_shared<EquipInfo>(equipId, cnt));
    // The merge manager gets an object of its own with just the pieces gained now, not the bag's
    // entry with the whole count.
    MergeManager::Instance().addInGameObtain(std::make_shared<EquipInfo>(equipId, cnt));
}
