/*
 * Carries out the rows of the testers' panel that have a dropdown. Each OnDebug() turns the chosen
 * position into a value, then sends it through gmController or, for the server choice, stores it
 * and restarts. GMPanel::created() sets gmController, which has to happen before a row is clicked.
 */
#include "game/menu/testers/gm_debug_panels.h"

#include "engine/base/log.h"
#include "engine/base/settings.h"
#include "game/core/device_helper.h"
#include "game/data/local_storage.h"
#include "game/data/profile_manager.h"
#include "game/menu/testers/gm_panel.h"
#include "game/menu/typed_text.h"
#include "game/net/messages/debug.h"
#include "game/net/net_manager.h"

REGISTER_COMPONENT(GMDebugItemNum);
REGISTER_COMPONENT(GMDebugSpinResult);
REGISTER_COMPONENT(GMDebugBeAttack);
REGISTER_COMPONENT(GMDebugSetServer);

// The tables must follow the order of the dropdown's options. A position outside is clamped: 7
// with five choices picks the last, index 4.
template <class T, std::size_t count>
static T chosenOf(const T (&choices)[count], const Dropdown& dropdown) {
    return choices[std::clamp<int>(dropdown.value, 0, count - 1)];
}

void GMDebugItemNum::OnDebug() {
    constexpr ItemType types[] = {ItemType::Coin, ItemType::Shield, ItemType::Spins, ItemType::Gem,
                                  ItemType::WildCard};
    constexpr std::int64_t mostCoins = 1'000'000'000'000'000;
    C2SDebugItemNum setNum;
    setNum.itemType = chosenOf(types, *dropdown);
    const std::string input = typedText(*inputField);
    if (input.empty()) return gmController->say("input field is empty!");
    // Counts other than coins stay within 1000000000, so their difference fits the 32 bits used in
    // OnDebugResponse().
    const auto num =
        GMPanel::number(input, setNum.itemType == ItemType::Coin ? mostCoins : GMPanel::mostOfACounter);
    if (!num) return gmController->say("params is invalid");
    setNum.num = *num;
    // Type and number are captured as copies and the callee is static, so the answer may come
    // after this row is gone.
    gmController->send(setNum, [type = setNum.itemType, num = *num] { OnDebugResponse(type, num); });
}

void GMDebugItemNum::OnDebugResponse(ItemType type, std::int64_t num) {
    if (type == ItemType::WildCard) return;
    KProfileManager& player = KProfileManager::Instance();
    const std::int64_t delta = num - player.held(type);
    // Used for spins and shields only. A difference in coins can exceed 32 bits, so the last
    // branch works with delta.
    const auto amount = static_cast<int32_t>(std::abs(delta));
    if (type == ItemType::Spins) {
        logInfo("delta == {}", delta);
        delta > 0 ? player.AddSpins(amount) : player.CostSpins(amount, {});
    } else if (type == ItemType::Shield) {
        // Shields beyond the limit become spins: of 4 added with 1 too many, 3 go to the shields
        // and 1 to the spins.
        const int32_t tooMany = delta > 0 ? player.shieldToExtraSpin(amount) : 0;
        delta > 0 ? player.AddShields(amount - tooMany) : player.CostShields(amount);
        player.AddSpins(tooMany);
    } else {
        delta > 0 ? player.gain(type, delta, {}) : player.use(type, -delta, {});
    }
}

void GMDebugSpinResult::OnDebug() {
    constexpr const char* results[] = {"-2", "4",  "5",           "0",           "2",
                                       "1",  "-1", "slot1Symbol", "slot2Symbol", "slot3Symbol"};
    C2SDebugSpinResult next;
    next.itemType = chosenOf(results, *dropdown);
    gmController->send(next);
}

void GMDebugBeAttack::OnDebug() {
    C2SDebugBeAttack attack;
    attack.buildingType = dropdown->value;
    gmController->send(attack);
}

void GMDebugSetServer::created() {
    // Any host other than the second is shown as "First".
    const bool second = NetManager::getServerHost() == Options::text("server.secondTestersHost");
    currentServer->setText(std::string("Current Server : ") + (second ? "Second" : "First"));
}

void GMDebugSetServer::OnDebug() {
    constexpr const char* hosts[] = {"server.testersHost", "server.secondTestersHost"};
    // Has to be stored before the restart, which ends this run.
    LocalStorage::SetString("GATE_HOST_DEBUG", Options::text(chosenOf(hosts, *dropdown)), false);
    DeviceHelper::Instance().RestartApplication();
}
