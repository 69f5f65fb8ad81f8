// The slot's bet, and the caps of shields and spins.
#include <algorithm>

#include "game/activities/boosts/bet_blast_activity.h"
#include "game/core/event_manager.h"
#include "game/core/login_order.h"
#include "game/data/config_manager.h"
#include "game/data/local_storage.h"
#include "game/data/profile_manager.h"
#include "game/data/records/activity_type.h"
#include "game/data/table_manager.h"
#include "game/net/messages/login.h"

// A reconnect passes through here too, but keeps the tables in use and adds no second listener,
// which would handle each end of an event twice.
static const AtLogin betsAtLogin{
    LoginStep::Bets, [](const S2CLogin& reply, bool isReconnect) {
        using Tables = KProfileManager::BetTables;
        KProfileManager& player = KProfileManager::Instance();
        player.setBetSection(reply.spin_section, reply.bet_section, reply.bet_craze_section,
                             isReconnect ? Tables::Reconnect : Tables::Login);
        if (!isReconnect)
            EventManager::Instance().AddListener(EventKeys::ActivityEnd,
                                                 {&player, &KProfileManager::onActivityEnd});
    }};

namespace {
void trigger(std::string_view event) { EventManager::Instance().TriggerEvent(event); }
}  // namespace

const List<int32_t>& KProfileManager::BetList() const {
    static const List<int32_t> none;
    const auto& sections = _crazeBets ? BET_CRAZE_SECTION : NORMAL_BET_SECTION;
    if (sections.empty()) return none;
    // The tables may have fewer sections than the index asks for; the last one serves then.
    return sections[std::clamp<std::size_t>(_spinSectionIndex, 0, sections.size() - 1)];
}

int32_t KProfileManager::BetIndex() const {
    // An index from a longer list is cut to the last bet. For an empty list the result is -1, so
    // callers must check for that before they use it.
    return std::min(_betIndex, static_cast<int32_t>(BetList().size()) - 1);
}

int32_t KProfileManager::Bet() const { return BetList().empty() ? 1 : BetList()[BetIndex()]; }
int32_t KProfileManager::getMaxBet() const { return BetList().empty() ? 1 : BetList().back(); }

void KProfileManager::AddBet() {
    if (BetList().empty()) return;
    // After the highest bet comes the lowest: with five bets, index 4 leads to 0.
    _betIndex = (BetIndex() + 1) % static_cast<int32_t>(BetList().size());
    cacheBetInfo();
    trigger(EventManager::Keys::BetChanged);
}

// Keeps the amount of the bet, not its place in the list. If the current list lacks that amount,
// the first bet is taken. The section and the choice of tables must be set before.
void KProfileManager::adjustBet(int32_t oldBet) {
    const auto& bets = BetList();
    const auto same = std::ranges::find(bets, oldBet);
    _betIndex = same == bets.end() ? 0 : static_cast<int32_t>(same - bets.begin());
}

void KProfileManager::cacheBetInfo() const {
    LocalStorage::SetInt("BetSection", _spinSectionIndex);
    LocalStorage::SetInt("Bet", Bet());
}

// `spins` is only compared with the threshold; the section itself follows from Spins().
void KProfileManager::computeMaxBet(int32_t spins, bool forceCompute, int32_t outOldBet) {
    if (spins < spinThreshold || IslandId() < ConfigManager::Instance().betOpenIsland) return;

    int32_t section = 0;
    for (int32_t i = 0; i + 1 < std::ssize(SPIN_SECTION); ++i) {
        // The lower limit is outside the section and the upper one inside. With limits {0, 100,
        // 500}, 100 spins fall in section 0 and 101 in section 1.
        if (SPIN_SECTION[i] < Spins() && Spins() <= SPIN_SECTION[i + 1]) {
            section = i;
            break;
        }
    }
    // Unless forced, the section only rises, so spending spins doesn't lower the bets on offer.
    if (section <= _spinSectionIndex && !forceCompute) return;

    // A caller that has already switched the tables passes the bet from before, as Bet() would now
    // read from the new list. Anything below 1 means that none was passed.
    const int32_t oldBet = outOldBet < 1 ? Bet() : outOldBet;
    const int32_t oldSection = std::exchange(_spinSectionIndex, section);
    if (section >= 1 && oldSection == 0) trigger(EventManager::Keys::SuperBet);
    adjustBet(oldBet);

    if (section == oldSection && Bet() == oldBet) return;
    cacheBetInfo();
    if (Bet() != oldBet) trigger(EventManager::Keys::BetChanged);
}

void KProfileManager::setBetSection(const List<int32_t>& spin_section, const List<List<int32_t>>& bet_section,
                                    const List<List<int32_t>>& bet_craze_section, BetTables status) {
    // A reply without spin sections leaves the earlier tables in force.
    if (spin_section.empty() || status == BetTables::Reconnect) return;
    SPIN_SECTION = spin_section;
    NORMAL_BET_SECTION = bet_section;
    BET_CRAZE_SECTION = bet_craze_section;
    _crazeBets = BetBlastActivity::isBetBlastOpen();

    if (status == BetTables::Login) {
        // The section is restored first, because adjustBet() looks for the saved bet in that
        // section's list. A saved section above 0 is kept; otherwise it is worked out from the
        // spins.
        _spinSectionIndex = LocalStorage::GetInt("BetSection");
        adjustBet(LocalStorage::GetInt("Bet"));
        if (_spinSectionIndex > 0) return;
    }
    computeMaxBet(100, true);
}

// What the player has through an event ends with it: the cards of a season, and higher bets.
void KProfileManager::onActivityEnd(const ActivityIdParam& event) {
    if (event.activityType == ActivityType::SEASON_CARD) setField(&KProfile::seasonCardData, {});
    if (event.activityType != ActivityType::BET_BLAST) return;
    // They stay when one blast follows another.
    enableBetCrazeSection(BetBlastActivity::isBetBlastOpen());
    trigger(EventManager::Keys::SuperBet);
    trigger(EventManager::Keys::BetBlastEnd);
}

void KProfileManager::enableBetCrazeSection(bool isOpen) {
    // Must be read before the switch, while the bet still belongs to the old tables.
    const int32_t oldBet = Bet();
    _crazeBets = isOpen;
    if (isOpen) {
        adjustBet(oldBet);
    } else {
        computeMaxBet(100, true, oldBet);
        if (_spinSectionIndex >= 1) trigger(EventManager::Keys::SuperBet);
    }
    if (Bet() != oldBet) trigger(EventManager::Keys::BetChanged);
}

bool KProfileManager::checkMaxBet() {
    // The section is worked out anew only when the spins no longer pay for the current bet. During
    // a Bet Blast, or in the lowest section, nothing changes.
    if (_spinSectionIndex <= 0 || Spins() >= Bet() || BetBlastActivity::isBetBlastOpen()) return false;
    computeMaxBet(100, true);
    trigger(EventManager::Keys::SuperBet);
    return true;
}

bool KProfileManager::showSuperBet() const {
    if (IslandId() < ConfigManager::Instance().betOpenIsland) return false;
    return _spinSectionIndex >= 1 || BetBlastActivity::isBetBlastOpen();
}

int32_t KProfileManager::shieldToExtraSpin(int32_t shield) const {
    // Shields beyond the capacity become spins: with room for 3, 2 held and 2 more, the result is
    // 1. The sum is made in 64 bits so that it can't overflow, and is never negative.
    return static_cast<int32_t>(
        std::clamp<int64_t>(int64_t{Shields()} + shield - SHIELD_CAPACITY, 0, INT32_MAX));
}

void KProfileManager::updateThreshold(int32_t recoverSpinThreshold) {
    const auto table = TableManager::getThresholdCfg();
    if (!table || table->configObject.is_null()) return;

    int32_t shields = SHIELD_CAPACITY;
    for (const Json& row : as<List<Json>>(member(table->configObject, "shield"))) {
        const int32_t last = as<int32_t>(member(row, "islandEnd"));
        // An end of -1 leaves the range open, which a very high island number stands for. The
        // first row that has the island wins; without one the capacity stays.
        const IslandRange islands{as<int32_t>(member(row, "islandStart")), last == -1 ? 10'000'000 : last};
        if (!islands.has(IslandId())) continue;
        shields = as<int32_t>(member(row, "shieldCountMax"));
        break;
    }
    // The exchange returns the old capacity, so listeners hear of it only when it has changed.
    if (std::exchange(SHIELD_CAPACITY, shields) != shields) announce(ItemType::Shield);

    // The maximum only rises here. Each recovery brings a tenth of it, rounded down: 50 gives 5,
    // and 55 gives 5 too.
    if (MAX_SPIN_COUNT >= recoverSpinThreshold) return;
    MAX_SPIN_COUNT = recoverSpinThreshold;
    RECOVER_SPINS_EACH_TIME = recoverSpinThreshold / 10;
    announce(ItemType::Spins);
}
