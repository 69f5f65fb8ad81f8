/*
 * Moves the counters of the player's profile and tells the rest of the game about it. A table ties
 * each item type to its profile field, so gains and uses share one path: a public operation checks
 * the amount, builds an event and hands both to `change`, which writes the counter, triggers the
 * events and logs. Totals from the server go through `set`, which stores what OnTheWay::leftOutOf
 * returns for them and logs nothing. A profile has to be set first: until then gains and uses are
 * refused and totals are dropped.
 */
#include "game/data/profile_manager.h"

#include <fmt/format.h>

#include <algorithm>
#include <limits>
#include <variant>

#include "game/analytics/error_log_type.h"
#include "game/analytics/firebase_manager.h"
#include "game/analytics/log_manager.h"
#include "game/core/event_manager.h"
#include "game/core/login_order.h"
#include "game/core/release_order.h"
#include "game/core/saturate.h"
#include "game/data/on_the_way.h"
#include "game/net/messages/login.h"

static const AtLogin profileAtLogin{LoginStep::Profile, [](const S2CLogin& reply) {
                                        KProfileManager::Instance().SetProfile(reply.profile,
                                                                               reply.recoverSpinThreshold,
                                                                               reply.currentSeasonalCardData);
                                    }};
static const ReleasedAtRestart profileAtRestart{ReleaseStep::Profile, KProfileManager::Release};

namespace {

// What the profile counts, and the timed event whose entrance shows that there is more of it.
struct Counter {
    ItemType type;
    // A member pointer fixes the width of its field, so the variant lets 64-bit and 32-bit
    // counters stand in one table. `read` and `write` get at the real type through std::visit.
    std::variant<int64_t KProfile::*, int32_t KProfile::*> field;
    // 0 stands for no event, and `change` then triggers no red dot.
    int32_t activityType = 0;
};
constexpr Counter counters[] = {
    {ItemType::Coin, &KProfile::coins},
    {ItemType::Gem, &KProfile::gems},
    {ItemType::Star, &KProfile::stars},
    {ItemType::Spins, &KProfile::spins},
    {ItemType::Shield, &KProfile::shields},
    {ItemType::Token, &KProfile::tokens, 24},
    {ItemType::Token2, &KProfile::tokens2, 28},
    {ItemType::SaveTheDogEnergy, &KProfile::saveDogEnergy},
    {ItemType::PetExp, &KProfile::petExp},
    {ItemType::PetFoodComm, &KProfile::petFoodComm},
    {ItemType::PetFoodFree, &KProfile::petFoodFree},
};
// Null for a type outside the table, which `held` turns into 0 and `change` into a refusal.
const Counter* counterOf(ItemType type) {
    const auto* found = std::ranges::find(counters, type, &Counter::type);
    return found == std::end(counters) ? nullptr : found;
}

int64_t read(const KProfile& profile, const Counter& counter) {
    return std::visit([&](auto field) -> int64_t { return profile.*field; }, counter.field);
}

// A counter stops at the end of its range instead of starting from the other end.
void write(KProfile& profile, const Counter& counter, int64_t value) {
    std::visit(
        [&](auto field) {
            using Number = std::remove_reference_t<decltype(profile.*field)>;
            using Range = std::numeric_limits<Number>;
            // The clamp works on 64 bits before the cast, so the cast cannot wrap: 3,000,000,000
            // for a 32-bit field is stored as 2,147,483,647.
            profile.*field = static_cast<Number>(std::clamp<int64_t>(value, Range::min(), Range::max()));
        },
        counter.field);
}

void recordGain(ItemType type, int64_t amount, std::string_view reason) {
    if (!reason.empty()) LogManager::Instance().logPropGet(type, amount, reason);
}

}  // namespace

void KProfileManager::SetProfile(Shared<KProfile> profile, int32_t recoverSpinThreshold,
                                 Shared<SeasonCardData> currentSeasonalCardData) {
    _profile = std::move(profile);
    // Has to follow the assignment above, because setField writes into whichever profile is
    // current. It replaces the season cards that came inside the profile.
    setField(&KProfile::seasonCardData, std::move(currentSeasonalCardData));
    updateThreshold(recoverSpinThreshold);
    // Announced last, so that listeners who read back find the new profile with its season cards
    // in place.
    for (ItemType type : {ItemType::Coin, ItemType::Gem, ItemType::Star, ItemType::Spins, ItemType::Shield})
        announce(type);
}

ItemChangeEventParam KProfileManager::changeOf(ItemType counter) {
    ItemChangeEventParam event;
    event.ItemType = counter;
    return event;
}

void KProfileManager::announce(ItemType type) {
    EventManager::Instance().TriggerEvent(EventManager::Keys::ItemChanged, changeOf(type));
}

std::string KProfileManager::UserId() const { return _profile ? _profile->_id : "null"; }

Shared<KPlayer> KProfileManager::getSelfInfo() const {
    return _profile ? KProfile::profileToPlayer(*_profile) : nullptr;
}

int32_t KProfileManager::IslandId() const { return _profile && _profile->island ? _profile->island->id : 0; }
void KProfileManager::SetIslandId(int32_t id) {
    if (_profile && _profile->island) _profile->island->id = id;
}

// Without a profile or for an unknown type the answer is 0, the same as for an empty counter.
int64_t KProfileManager::held(ItemType counter) const {
    const Counter* found = counterOf(counter);
    return _profile && found ? read(*_profile, *found) : 0;
}

// The sign is checked here because `change` does not look at it; AddStars relies on that to pass
// amounts below 0. A gain of 0 goes through and is still announced.
bool KProfileManager::gain(ItemType counter, int64_t amount, std::string_view reason) {
    return amount >= 0 && change(changeOf(counter), Way::Gain, amount, reason);
}

// With 5 held, a use of 5 leaves 0 and a use of 6 is refused before anything moves.
bool KProfileManager::use(ItemType counter, int64_t amount, std::string_view reason) {
    return held(counter) >= amount && change(changeOf(counter), Way::Use, amount, reason);
}

// Does not compare with what is held, so the counter can drop below 0. The last argument makes
// `change` stop before its events and its log.
void KProfileManager::takeOut(ItemType counter, int64_t amount) {
    change(changeOf(counter), Way::Use, amount, {}, false);
}

bool KProfileManager::change(const ItemChangeEventParam& event, Way way, int64_t amount,
                             std::string_view reason, bool refreshUI) {
    const Counter* counter = counterOf(event.ItemType);
    if (!_profile || !counter) return false;
    const int64_t before = read(*_profile, *counter);
    // Adding in 64 bits and clamping in `write` makes a full counter stay full: 2,147,483,600 plus
    // 100 is stored as 2,147,483,647. The log further down still gets the 100 that was asked for.
    write(*_profile, *counter,
          way == Way::Gain ? saturatedSum(before, amount) : saturatedDifference(before, amount));
    if (!refreshUI) return true;

    // Triggered after the write, so a listener that reads the counter sees the new value.
    EventManager::Instance().TriggerEvent(EventManager::Keys::ItemChanged, event);
    if (way == Way::Gain && counter->activityType) {
        ActivityIdParam entrance;
        entrance.activityType = counter->activityType;
        EventManager::Instance().TriggerEvent(EventManager::Keys::ShowEntranceRedDot, entrance);
    }

    if (way == Way::Gain) recordGain(event.ItemType, amount, reason);
    else if (!reason.empty()) LogManager::Instance().logPropConsume(event.ItemType, amount, reason);
    return true;
}

// Pass only types listed in `counters`, since the result of the lookup is used directly.
void KProfileManager::set(ItemType counter, int64_t value, bool refreshUI) {
    if (!_profile) return;
    const int64_t own = OnTheWay::leftOutOf(value, counter);
    // Must come before the write: with 100 held and 120 to be stored it notes 20, while afterwards
    // the difference would be 0.
    EarlyTotals::note(counter, saturatedDifference(own, held(counter)));
    write(*_profile, *counterOf(counter), own);
    if (refreshUI) announce(counter);
}

bool KProfileManager::AddSpins(int32_t delta, bool anim, std::function<void()> onAnimFinish,
                               std::string_view reason) {
    if (delta < 0) return false;
    auto event = changeOf(ItemType::Spins);
    event.anim = anim;
    event.onAnimFinish = std::move(onAnimFinish);
    event.itemNum = delta;
    // `change` skips the log for an empty reason, so a substitute is passed and spin gains are
    // recorded even for callers that give none.
    if (!change(event, Way::Gain, delta, reason.empty() ? "unknow" : reason)) return false;
    computeMaxBet(delta);
    return true;
}

bool KProfileManager::CostSpins(int32_t delta, std::string_view reason) {
    const int32_t before = Spins();
    if (delta < 0 || before < delta) return false;
    auto event = changeOf(ItemType::Spins);
    // Marks only the step from full to not full. At a maximum of 50, going from 52 to 47 is
    // marked, while 60 to 55 and 49 to 44 are not.
    if (before >= MAX_SPIN_COUNT && before - delta < MAX_SPIN_COUNT) event.extraParam = "changeToNotFull";
    return change(event, Way::Use, delta, reason);
}

bool KProfileManager::AddShields(int32_t delta, bool anim, std::string_view reason) {
    if (delta < 0) return false;
    // Worked out before the gain, while the counter still shows the old shields. If 2 of 3 new
    // shields are too many, the counter gains 1, the event carries 2 in toSpin and the log gets a
    // gain of 2 spins. The spins counter itself is not touched here.
    const int32_t tooMany = shieldToExtraSpin(delta);
    auto event = changeOf(ItemType::Shield);
    event.anim = anim;
    event.itemNum = delta;
    event.toSpin = tooMany;
    if (!change(event, Way::Gain, int64_t{delta} - tooMany, reason)) return false;
    if (tooMany > 0 && !reason.empty())
        recordGain(ItemType::Spins, tooMany, ItemChangeReason::SHIELD_TO_SPIN);
    return true;
}

bool KProfileManager::CostShields(int32_t delta, std::string_view reason) {
    return delta >= 0 && change(changeOf(ItemType::Shield), Way::Use, delta, reason);
}

void KProfileManager::SetSaveTheDogLevel(int32_t level) {
    setField(&KProfile::saveDogLevel, level);
    EventManager::Instance().TriggerEvent(EventManager::Keys::SaveTheDogLevelChange);
}

void KProfileManager::checkCoins(int64_t coins) {
    const int64_t before = Coins();
    // Compares the value that `set` would store, not the raw total, so a difference that leftOutOf
    // accounts for is neither corrected nor reported. Totals below 1 are ignored.
    if (coins < 1 || OnTheWay::leftOutOf(coins, ItemType::Coin) == before) return;
    SetCoins(coins);
    // The old coins were read before SetCoins overwrote them. The server's number is logged as it
    // came, without the adjustment.
    LogManager::Instance().logError("coin_inconsistent", fmt::format("client:{},server:{}", before, coins));
}

void KProfileManager::checkGems(int32_t gems) {
    // A total of 0 is ignored here, whereas RefreshSpins accepts 0.
    if (gems > 0 && OnTheWay::leftOutOf(gems, ItemType::Gem) != Gems()) SetGems(gems);
}

// True means that the number was acceptable, not that the counter moved. With ignoreFlag set, a
// correction is stored without an event.
bool KProfileManager::RefreshSpins(int32_t spins, bool ignoreFlag) {
    if (spins < 0) return false;
    if (OnTheWay::leftOutOf(spins, ItemType::Spins) != Spins()) set(ItemType::Spins, spins, !ignoreFlag);
    return true;
}

bool KProfileManager::RefreshRecoverTime(int64_t timeRecover) {
    if (timeRecover < 0) return false;
    setField(&KProfile::spinsRecoverTime, timeRecover);
    return true;
}

void KProfileManager::updateIapTotal(int32_t iapTotal) {
    setField(&KProfile::iapTotal, iapTotal);
    // Sent from the argument, so Firebase gets the total even when there is no profile to store it
    // in.
    FirebaseManager::Instance().setIapInfo("iapTotal", std::to_string(iapTotal));
}

void KProfileManager::updateIapCount(int32_t iapCount) {
    setField(&KProfile::iapCount, iapCount);
    FirebaseManager::Instance().setIapInfo("iapCount", std::to_string(iapCount));
}
