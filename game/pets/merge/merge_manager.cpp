/*
 * Keeps the player's merge board from login to restart and makes the changes that the screen asks
 * for. A move, an opened bubble or newly obtained pieces go into `board_` first and are then saved
 * locally. It also turns the time a piece still needs into a wait band and a price in gems, and
 * looks for weapons better than those in the profile. Such a weapon is announced by an event, and
 * the screen decides how to present it.
 */
#include "game/pets/merge/merge_manager.h"

#include <fmt/format.h>

#include "game/core/device_helper.h"
#include "game/core/event_manager.h"
#include "game/core/login_order.h"
#include "game/core/release_order.h"
#include "game/core/server_clock.h"
#include "game/data/config_manager.h"
#include "game/data/profile_manager.h"
#include "game/data/table_manager.h"
#include "game/pets/merge/equip_chest_manager.h"
#include "game/ui/locale/locale_manager.h"

static const AtLogin boardAtLogin{LoginStep::Merge, [](const S2CLogin&) { MergeManager::Instance().init(); }};
static const ReleasedAtRestart boardAtRestart{ReleaseStep::Merge, [] {
                                                  MergeManager::Release();
                                                  EquipChestManager::Release();
                                              }};

static int rowsOfThisScreen() {
    DeviceHelper& device = DeviceHelper::Instance();
    return MergeBoard::rowsFor(device.getUIScreenSize().y, device.getSafeAreaOffset(1).y, device.IsPad());
}

MergeManager::MergeManager() : board_(rowsOfThisScreen()) {}

void MergeManager::init() {
    const Json& waits =
        member(ConfigManager::Instance().LoadConfigByName("generalConfig"), "equipFuncConfig");
    if (waits.is_object()) {
        freeSeconds = as<int32_t>(member(waits, "freeSeconds"));
        autoFreeSeconds = as<int32_t>(member(waits, "autoFreeSeconds"));
        // Accepted only above 0, since `gemsToFinish` divides by it; otherwise the value from
        // before stays.
        if (const auto seconds = as<int32_t>(member(waits, "secondPerGems")); seconds > 0)
            secondPerGems = seconds;
    }
    bestCannon = {KProfileManager::Instance().AttackWeapon()};
    bestShovel = {KProfileManager::Instance().RaidWeapon()};
    obtainInGameList.clear();  // they are in the bag of this login

    EventManager& events = EventManager::Instance();
    // `init` can run again at a later login. Removing the listener first keeps it from being
    // registered twice.
    events.RemoveListener(EventKeys::OnReconnectSuccess, {this, &MergeManager::processCurrentRequest});
    events.AddListener(EventKeys::OnReconnectSuccess, {this, &MergeManager::processCurrentRequest});
    // A recovered request is carried on before anything else; the state of the server is loaded
    // here only if there is none.
    if (recoverLastContext()) processCurrentRequest();
    else initFromServer();
}

MergeManager::Tiles MergeManager::getAccessNeighbor(int from, int to) const {
    Tiles group = board_.getAccessNeighbor(from, to);
    // Pieces of the highest level have no successor. Cutting their group to two makes callers,
    // which look for three or more, see no merge.
    if (group.size() > 2 && getNextEquipConfigById(board_.pieceOn(to)->itemId).id == 0) group.resize(2);
    return group;
}

std::optional<int> MergeManager::swapMapData(int from, int to) {
    const auto aside = board_.move(from, to);
    saveMapDataToLocal();
    return aside;
}

MergeManager::Tiles MergeManager::useBubble(int64_t guid) {
    const Tiles filled = board_.useBubble(guid);
    saveMapDataToLocal();
    // One tile is enough to check, because the pieces of a stack are all alike.
    if (!filled.empty()) checkNewEquip({filled.front()});
    return filled;
}

void MergeManager::handleInGameObtain() {
    if (obtainInGameList.empty()) return;
    // The list is emptied as it is handed over, so no piece is added twice.
    board_.add(std::exchange(obtainInGameList, {}));
    saveMapDataToLocal();
    obtainNewEquip = true;
    EventManager::Instance().TriggerEvent(EventKeys::GetNewEquip);
}

bool MergeManager::hasNewTip() {
    // Once a piece has been found finished, the flag stays set and later calls skip the search.
    for (int tile = 0; tile < board_.tileCount() && !isEquipTimeUp; ++tile) {
        const auto piece = board_.pieceOn(tile);
        isEquipTimeUp = piece && piece->upgradeTime > 0 && piece->upgradeTime <= ServerClock::now();
    }
    return obtainNewEquip || isEquipTimeUp;
}

int32_t MergeManager::secondsLeft(const EquipInfo& piece) {
    const int64_t now = ServerClock::now();
    // Milliseconds are rounded down to seconds, so 1999 gives 1 and 999 gives 0. The limit is
    // applied before the value is narrowed to 32 bits.
    return piece.upgradeTime > now ? std::min<int64_t>((piece.upgradeTime - now) / 1000, INT32_MAX) : 0;
}

MergeManager::WaitBand MergeManager::bandOf(const EquipInfo& piece) const {
    if (!MergeBoard::isWaiting(piece)) return WaitBand::Ready;
    const int32_t left = secondsLeft(piece);
    // The shorter limit is tested first. With limits of 5 and 300 seconds, 4 left is `Automatic`,
    // 120 is `Free` and 301 is `SpeedUp`.
    return left <= autoFreeSeconds ? WaitBand::Automatic
           : left <= freeSeconds   ? WaitBand::Free
                                   : WaitBand::SpeedUp;
}

int32_t MergeManager::gemsToFinish(const EquipInfo& piece) const {
    // Rounds up, so a started unit costs a whole gem: at 60 seconds for a gem, 60 left cost 1, 61
    // cost 2 and 0 cost nothing. The sum is made in 64 bits so that it can't overflow.
    return static_cast<int32_t>((int64_t{secondsLeft(piece)} + secondPerGems - 1) / secondPerGems);
}

// Updates the best weapon of each kind from the given tiles, then compares both with the profile.
// The bests are kept between calls, so an empty list only repeats the comparison. A call makes one
// offer at most, and the cannon comes first.
void MergeManager::checkNewEquip(const Tiles& tiles) {
    for (const int tile : tiles) {
        const auto piece = board_.pieceOn(tile);
        // Pieces with an `upgradeTime` of 0 or more are passed over, as are ids without a
        // configuration.
        if (!piece || piece->upgradeTime >= 0 || getEquipConfigById(piece->itemId).id == 0) continue;
        MaxWeapon& best = isShovel(piece->itemId) ? bestShovel : bestCannon;
        if (piece->itemId > best.weaponId) best = {piece->itemId, tile};
    }
    const KProfileManager& profile = KProfileManager::Instance();
    if (profile.AttackWeapon() < bestCannon.weaponId) useNewEquip(bestCannon);
    else if (profile.RaidWeapon() < bestShovel.weaponId) useNewEquip(bestShovel);
}

void MergeManager::useNewEquip(const MaxWeapon& weapon) {
    // Each weapon is offered once until the list is cleared, however often the search finds it.
    if (!useEquipDic.insert(weapon.weaponId).second) return;
    mergeNewEquipParam offer;
    offer.itemId = weapon.weaponId;
    offer.equipType = isShovel(weapon.weaponId) ? "raid" : "attack";
    offer.index = weapon.tileIndex;
    EventManager::Instance().TriggerEvent(EventKeys::MergeGetNewEquip, offer);
}

void MergeManager::updateMaxWeaponId(int weaponId) {
    if (isShovel(weaponId)) KProfileManager::Instance().SetRaidWeapon(weaponId);
    else KProfileManager::Instance().SetAttackWeapon(weaponId);
}

// Without a table all fields are empty. Callers test for an id of 0 to learn that there is no such
// weapon.
MergeManager::EquipConfig MergeManager::getEquipConfigById(int id) {
    const auto table = TableManager::getEquipCfg();
    if (!table) return {};
    const Json& row = member(table->configObject, std::to_string(id));
    const auto number = [&](std::string_view key) { return as<int32_t>(member(row, key)); };
    return {number("id"), number("upgradeId"), number("cd"),
            number("lv"), number("property"),  number("starsAdd")};
}

std::string MergeManager::getWeaponIconName(int id) {
    return fmt::format("icon_{}_{}", isShovel(id) ? "shovel" : "gun", levelOf(id));
}

std::string MergeManager::bonusText(int id) {
    const auto what = isShovel(id) ? EnumTextKey::equip_raid_reward : EnumTextKey::equip_attack_reward;
    return fmt::format("{}: <color=#23FF52>+{}%</color>", LocaleManager::L(what),
                       getEquipConfigById(id).property);
}
