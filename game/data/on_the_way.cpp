/*
 * Keeps count of rewards that are booked but not yet credited, so that a total from the server
 * doesn't count them twice. Each OnTheWay enters itself in a shared set, and leftOutOf() subtracts
 * what they all still hold. Each EarlyTotals collects the surplus seen while its answer is
 * awaited, and takeOut() removes from the profile what was told too early.
 */
#include "game/data/on_the_way.h"

#include <algorithm>

#include "game/core/saturate.h"
#include "game/data/profile_manager.h"
#include "game/data/table_manager.h"

static std::set<const OnTheWay*> rewardsOnTheWay;
static std::set<EarlyTotals*> awaitedAnswers;

static std::int64_t starsOfNew(const std::set<std::int32_t>& cards) {
    std::int64_t stars = 0;
    for (const std::int32_t id : cards)
        if (const auto card = KProfileManager::Instance().HasCard(id) ? nullptr : TableManager::GetCardById(id))
            stars += std::max(card->starLevel, 0);
    return stars;
}

OnTheWay::OnTheWay(const Items& booked) {
    for (const auto& item : booked)
        if (item) add(*item);
}

OnTheWay::~OnTheWay() { rewardsOnTheWay.erase(this); }

void OnTheWay::add(const Item& item) {
    // The set keeps the address, so adding again changes nothing, and the destructor must take it
    // out.
    rewardsOnTheWay.insert(this);
    own_[item.itemType] = saturatedSum(own_[item.itemType], std::max<std::int64_t>(item.itemCount, 0));
    if (item.itemType == ItemType::Card) cards_.insert(item.itemId);
    for (const auto& held : item.items)
        if (held) add(*held);
}

void OnTheWay::land(const Item& item) {
    std::int64_t& left = own_[item.itemType];
    // The clamp keeps the rest from going below zero: with 5 left, landing 8 takes only 5.
    left -= std::clamp<std::int64_t>(item.itemCount, 0, left);
}

std::int64_t OnTheWay::leftOutOf(std::int64_t total, ItemType counter) {
    std::int64_t left = 0;
    std::set<std::int32_t> cards;
    for (const OnTheWay* reward : rewardsOnTheWay) {
        if (const auto own = reward->own_.find(counter); own != reward->own_.end())
            left = saturatedSum(left, own->second);
        // A set, since a new card in two rewards brings its stars only once.
        cards.insert(reward->cards_.begin(), reward->cards_.end());
    }
    if (counter == ItemType::Star) left = saturatedSum(left, starsOfNew(cards));
    return total > 0 ? total - std::min(total, left) : total;
}

EarlyTotals::EarlyTotals() { awaitedAnswers.insert(this); }
EarlyTotals::~EarlyTotals() { awaitedAnswers.erase(this); }

void EarlyTotals::note(ItemType counter, std::int64_t surplus) {
    if (surplus > 0)
        for (EarlyTotals* answer : awaitedAnswers)
            answer->surplus_[counter] = saturatedSum(answer->surplus_[counter], surplus);
}

void EarlyTotals::takeOut(const Items& booked) {
    std::map<ItemType, std::int64_t> sums;
    for (const auto& item : booked)
        if (item) sums[item->itemType] = saturatedSum(sums[item->itemType], item->itemCount);
    for (const auto& [type, sum] : sums) {
        // Only a surplus that covers the whole sum counts as told early.
        if (sum <= 0 || surplus_[type] < sum) continue;
        KProfileManager::Instance().takeOut(type, sum);
        // All waiting answers noted the same surplus; it may be used only once.
        for (EarlyTotals* answer : awaitedAnswers) answer->surplus_[type] -= std::min(answer->surplus_[type], sum);
    }
}
