/*
 * Prepares attacks and raids and follows them back to the slot. The entry helpers write the bet to
 * the server's player, switch the scene and wait for the mode to change; the others tap through
 * results and notices. Most return whether the step succeeded, so tests can chain them and stop at
 * the first failure.
 */
#pragma once

#include "game/data/records/target_info.h"
#include "server/routes/targets.h"
#include "tests/watching_test.h"

// A player who has just won an attack or a raid on the slot.
class TargetsTest : public WatchingTest {
protected:
    using Fault = GameServer::Fault;
    using Levels = std::vector<int32_t>;

    int64_t serverCoins() {
        int64_t coins = 0;
        onServer([&](Player& own, Realm&) { coins = own.coins; });
        return coins;
    }

    // Changes the named player on the server and builds the client's record from that same state,
    // so both sides agree on levels and shields. The id must exist in the realm.
    Shared<TargetInfo> target(const char* id, Levels buildings, int shields = 0) {
        Json info;
        onServer([&](Player&, Realm& realm) {
            Player& other = *realm.find(id);
            other.island->buildings = buildings;
            other.shields = shields;
            info = targetInfo(other);
        });
        return TargetInfo::Parse(info);
    }

    [[nodiscard]] static bool arrivesAt(std::string_view mode) {
        // Plays one more second after the mode has changed, so the scene can settle; the comma
        // expression keeps the result true.
        return comes([=] { return state()["mode"] == mode; }) && (play(1), true);
    }
    [[nodiscard]] bool entersAttack(int bet = 1, int shields = 0, Levels buildings = {3, 2, 14, 4, 2}) {
        onServer([=](Player& own, Realm&) { own.attackBet = bet; });
        game().SwitchToAttack(target("bot2", buildings, shields));
        return arrivesAt("Attack");
    }
    [[nodiscard]] bool entersRaid(int bet = 1) {
        onServer([=](Player& own, Realm&) { own.raidBet = bet; });
        game().SwitchToRaid();
        return arrivesAt("Raid");
    }

    // Such as the request for a rating, which may greet the player at the slot.
    static bool closesPopups() {
        // Notices stay open because some tests still check their text after the return.
        for (UIPopupBase* popup : UIManager::Instance().object().allInChildren<UIPopupBase>(false))
            if (!dynamic_cast<NoticeController*>(popup)) popup->Close();
        return command("wait 0.5");
    }
    [[nodiscard]] static bool isBackAtSlot() {
        return arrivesAt("Player") && closesPopups() && Object::findShown("currencyController") &&
               !Object::findShown("TargetHead") && state()["touchLock"] == false &&
               state()["spinner"] == false;
    }
    [[nodiscard]] static bool leavesByOk() {
        return shows("btnOk") && command("wait 1") && command("tap btnOk") && isBackAtSlot();
    }
    [[nodiscard]] static bool answersNotice(const std::string& button) {
        // The Yes button tells that the notice is up, even when the one to be tapped is No.
        return shows("btnYes") && command("wait 0.5") && command("tap " + button) && command("wait 0.5");
    }

    static Json item(ItemType type, int64_t count) { return Item(type, count).ToJson(); }
    static Json coins(int64_t count) { return item(ItemType::Coin, count); }
};
