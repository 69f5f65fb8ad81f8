// The order in which rewards are shown and credited.
#include <fmt/format.h>

#include <algorithm>

#include "game/activities/activity_manager.h"
#include "game/analytics/log_manager.h"
#include "game/cards/card_manager.h"
#include "game/cards/wild/wild_card_popups.h"
#include "game/core/game_util.h"
#include "game/data/on_the_way.h"
#include "game/data/profile_manager.h"
#include "game/flow/popup_turn.h"
#include "game/hud/effects/effect_manager.h"
#include "game/pets/merge/equip_chest_manager.h"
#include "game/pets/merge/merge_manager.h"
#include "game/rewards/boxes/box_get_reward_controller.h"
#include "game/rewards/boxes/gift_box_get_reward_controller.h"
#include "game/rewards/popups/reward_grid_popup.h"
#include "game/ui/ui_manager.h"

namespace {

// What holds for all items of one reward.
struct Payout {
    EffectManager& effects;
    std::string reason;
    RewardOptions options;
    // Shared, because a Payout is copied into each flow that it is handed to: what one copy sends
    // off, another can land.
    std::shared_ptr<OnTheWay> onTheWay = std::make_shared<OnTheWay>();
    // Taken when the payout is built, before any popup of the reward opens. Later steps wait until
    // these screens are uncovered again.
    std::vector<Ref<UIBase>> before = openScreens();

    void sendOff(const Items& items) const {
        for (const auto& item : items) onTheWay->add(*item);
    }

    // Both steps run without a pause between them, so the item stops being on the way at the
    // moment the profile gets it.
    void credit(const Shared<Item>& item) const {
        onTheWay->land(*item);
        KProfileManager::Instance().addOneRewardItem(item, reason);
    }

    // Only the three currencies can have a holder from the options; for other items null is passed
    // on.
    Finish burst(const Shared<Item>& item) const {
        Ref<Object> holder;
        if (item->itemType == ItemType::Coin) holder = options.coinHolder;
        if (item->itemType == ItemType::Spins) holder = options.spinHolder;
        if (item->itemType == ItemType::Gem) holder = options.gemHolder;
        return effects.DoPlayFlyEffect(item, holder.get());
    }
};

// Merging adds into the items that it is given, and the caller may change its own while these fly.
Items ownCopies(const Items& items) {
    // Null entries are dropped here, so code that works on the copies can dereference each item.
    Items copies;
    for (const auto& item : items)
        if (item) copies.push_back(Item::copyItem(item));
    return copies;
}

// ---- Bursts, one shortly after the other

double pauseBefore(const Item& item) {
    // The pause comes before the item it is chosen for. Coin, spins and gem in that order would
    // start at 0, 0.6 and 1.8 seconds.
    if (item.itemType == ItemType::Gem) return 1.2;
    return item.itemType == ItemType::PetFoodComm ? 0.9 : 0.6;
}

// Flights overlap, and each one that ends credits the next item in line: if the second lands
// first, items[0] is credited then and items[1] with the other landing. The callback refers to
// locals of this flow, which stay alive because the flow waits for the last landing. An empty list
// must return early, as nothing would ever reach allLanded.
Flow<> showFlyItemAnim(Payout payout, Items items) {
    if (items.empty()) co_return;
    GameUtil::sortItems(items);
    const Finish allLanded;
    std::size_t landed = 0;
    // Whichever flight ends, the items are credited in their order.
    const std::function<void()> onFlightEnd = [&] {
        payout.credit(items[landed]);
        if (++landed == items.size()) allLanded.reach();
    };
    for (std::size_t i = 0; i < items.size(); i++) {
        if (i > 0) co_await seconds(pauseBefore(*items[i]));
        payout.burst(items[i]).then(payout.effects, onFlightEnd);
    }
    co_await allLanded;
}

// Flies the list as given but credits a merged copy: coins of 100 and 50 make two flights and one
// credit of 150. The copy keeps the flying items at their own counts. Missing positions become
// zero and surplus ones are cut off.
Flow<> flyAllAtOnce(Payout payout, Items items, std::vector<Vec3> positions) {
    positions.resize(items.size(), Vec3(0));
    const Items credits = GameUtil::mergeItems({}, ownCopies(items));
    payout.sendOff(credits);
    std::vector<Finish> flights;
    for (std::size_t i = 0; i < items.size(); i++)
        flights.push_back(payout.effects.DoPlayFlyEffect(items[i], nullptr, positions[i]));
    // The flights are all under way already, so waiting for them in turn takes only as long as the
    // longest.
    for (const Finish& flight : flights) co_await flight;
    for (const auto& item : credits) payout.credit(item);
}

// ---- Boxes

Flow<> openBox(Shared<Item> box, std::string reason) {
    // Cards and equipment enter the profile before the popup opens; other contents are only noted
    // for the log here. The flow ends when the popup closes, and at once for a null box.
    if (!box) co_return;
    KProfileManager& profile = KProfileManager::Instance();
    std::string cards, equipment, others;
    for (const auto& item : ownCopies(box->items)) {
        const auto count = static_cast<int32_t>(item->itemCount);
        if (item->itemType == ItemType::Equip) {
            profile.AddEquip(item->itemId, count);
            // The log strings keep a trailing comma: equipment 7 and 9 gives "7,9,", while other
            // items are written as type:count pairs.
            equipment += fmt::format("{},", item->itemId);
        } else if (item->itemType == ItemType::Card) {
            profile.AddCard(item->itemId, count, reason);
            cards += fmt::format("{},", item->itemId);
        } else {
            others += fmt::format("{}:{},", static_cast<int32_t>(item->itemType), item->itemCount);
        }
    }

    const Finish closed;
    if (box->itemType == ItemType::GiftBox)
        GiftBoxGetRewardController::createAndpopup(box, Vec3(0), closed.callback());
    else BoxGetRewardController::createAndpopup(box, Vec3(0), closed.callback());
    if (!equipment.empty()) MergeManager::Instance().handleInGameObtain();
    LogManager::Instance().logBoxGet(box->itemId, others, cards, equipment);
    co_await closed;
}

// The cards are added before the popup opens, so closing it has nothing left to credit. The
// returned Finish is reached on closing.
Finish giveWildCards(const Items& wildCards) {
    for (const auto& card : wildCards) CardManager::Instance().addWildCard(card);
    const Finish closed;
    WildCardGetController::createAndPopup(closed.callback());
    return closed;
}

// The player first closes the list of contents, then sees the flights, then the wild cards. Wild
// cards are kept out of the flights because giveWildCards adds them itself. Empty contents open no
// popup at all.
Flow<> payBoxContents(Payout payout, Items items) {
    if (items.empty()) co_return;
    Items flying, wildCards;
    for (const auto& item : items)
        (item->itemType == ItemType::WildCard ? wildCards : flying).push_back(item);

    const Finish listClosed;
    SubRewardController::createAndPopup(items, listClosed.callback());
    co_await listClosed;
    co_await showFlyItemAnim(payout, flying);
    if (!wildCards.empty()) co_await giveWildCards(wildCards);
}

// ---- Everything else, one at a time

// A screen of these two events catches their tokens itself.
bool burstsIntoScreen(const Item& token, const EffectManager& effects) {
    const ItemType type = token.itemType;
    return effects.tokenCustomNode && (type == ItemType::Treasure_Token || type == ItemType::TrailWheelToken);
}

// The caller waits for the Finish returned here before it goes on, so each case must either reach
// shown, hand its callback to a popup, or return the Finish of another effect. A new case that
// does none of these would stall the rest of the reward.
Finish showEffectOf(const Shared<Item>& item, const Payout& payout) {
    EffectManager& effects = payout.effects;
    const Finish shown;
    switch (itemKind(item->itemType).effect) {
        case RewardEffect::None:
        case RewardEffect::Unseen: shown.reach(); break;
        case RewardEffect::Burst: return payout.burst(item);
        case RewardEffect::Stars: return effects.PlayFlyStarEffect(item);
        case RewardEffect::Egg: return effects.showEggGetAnim(item);
        case RewardEffect::Trail:
            return burstsIntoScreen(*item, effects) ? payout.burst(item)
                                                    : effects.showTokenEffect(item, payout.reason);
        case RewardEffect::Box: return effects.ShowBoxEffect(item, payout.reason);
        case RewardEffect::WildCard: return giveWildCards({item});
        case RewardEffect::DynamicCard:
            // Without the option the card manager is called with no particular card; with it, the
            // item is treated like an ordinary card.
            if (!payout.options.needShowDynamicCard) {
                CardManager::Instance().OnAddOneCard(nullptr, {}, shown.callback(), payout.reason);
                break;
            }
            [[fallthrough]];
        case RewardEffect::Card:
            // The card to show is the first item inside this one. When there is none, the step
            // ends at once instead of waiting for a popup that won't open.
            if (item->items.empty() || !item->items[0]) shown.reach();
            else
                CardManager::Instance().OnGetOneCardReward(item->items[0], {}, shown.callback(),
                                                           payout.reason);
            break;
        case RewardEffect::CardChest:
            CardManager::Instance().OnGetCardChest(item, {}, "reward", Vec3(0), shown.callback());
            break;
        case RewardEffect::SeasonPack:
            CardManager::Instance().OnGetSeasonCardPack(item, {}, "reward", Vec3(0), shown.callback());
            break;
        case RewardEffect::EquipChest:
            EquipChestManager::Instance().OnGetEquipChest(item, Vec3(0), payout.reason, shown.callback());
            break;
    }
    return shown;
}

// Strictly one after the other: wait until the earlier screens are uncovered, show, then credit.
// Kind None is passed over without credit, while Unseen is credited with nothing to see.
Flow<> showSingleItemAnim(Payout payout, Items items) {
    for (const auto& item : items) {
        if (itemKind(item->itemType).effect == RewardEffect::None) continue;
        co_await untilUncovered(payout.before);
        co_await showEffectOf(item, payout);
        payout.credit(item);
    }
}

// ---- The whole

Flow<> payReward(Payout payout, Items items) {
    if (items.empty()) co_return;
    // Lives in the flow's frame, so it is held across all the waits below and given up when the
    // flow ends.
    const Turn turn;  // for the popups behind the flights
    Items currencies, boxes, boxContents, others;
    for (const auto& item : items) {
        // Merging is asked first, so a type that can merge flies with the currencies whatever its
        // effect is.
        if (GameUtil::canMerge(item->itemType)) currencies.push_back(item);
        else if (itemKind(item->itemType).effect == RewardEffect::Box) boxes.push_back(item);
        else others.push_back(item);
    }
    // Contents of several boxes are paid as one list: 100 coins in one and 50 in another become
    // 150. Working on copies leaves the boxes' own items as their popups should show them.
    for (const auto& box : boxes) boxContents = GameUtil::mergeItems(boxContents, ownCopies(box->items));
    GameUtil::sortItems(boxContents);
    GameUtil::sortItems(others);
    // Everything is marked as on the way before the first wait, so items late in the order count
    // as such while the early ones are still flying.
    payout.sendOff(items);

    co_await showFlyItemAnim(payout, currencies);
    co_await showSingleItemAnim(payout, boxes);
    co_await payBoxContents(payout, boxContents);
    co_await showSingleItemAnim(payout, others);
    co_await untilUncovered(payout.before);
    const Finish setsRewarded;
    CardManager::Instance().ShowCardPackRewards(payout.options.cardPackRewards, setsRewarded.callback());
    co_await setsRewarded;

    const auto opensEvent = [](const Shared<Item>& item) {
        return item->itemType == ItemType::ItemToActivity;
    };
    // Looks through the whole reward, and only at the end, when the items have been shown and the
    // card sets rewarded.
    if (std::ranges::any_of(items, opensEvent)) ActivityManager::Instance().itemJoinActivity(false);
}

}  // namespace

Finish EffectManager::showRewardAnim(const Items& items, std::string_view reason) {
    return showRewardAnim(items, reason, {});
}

Finish EffectManager::showRewardAnim(const Items& items, std::string_view reason,
                                     const RewardOptions& options) {
    // The flow outlives this call, so it gets its own string and options; the caller's view of the
    // reason may be gone by then.
    return play(payReward({*this, std::string(reason), options}, GameUtil::joinEqual(items)));
}

Finish EffectManager::showMultiRewardAnim(const Items& items, const std::vector<Vec3>& posList,
                                          std::string_view reason) {
    // The items are not joined here, unlike in showRewardAnim: each index has to match its
    // position in posList.
    return play(flyAllAtOnce({*this, std::string(reason), {}}, items, posList));
}

Finish EffectManager::ShowBoxEffect(const Shared<Item>& item, std::string_view reason) {
    return play(openBox(item, std::string(reason)));
}

Finish EffectManager::showBoxSubItemAnim(const Items& items, std::string_view reason) {
    return play(payBoxContents({*this, std::string(reason), {}}, GameUtil::joinEqual(items)));
}
