/*
 * Moves the merge board's messages to and from JSON, and checks the confirmation before it is
 * used. A mode set on key holds for the keys after it until the next mode, so the order of the
 * statements decides what is read after a failure, above all the bag.
 */
#include "game/net/messages/equipment.h"

#include <algorithm>

#include "game/core/server_clock.h"

void C2SEquipMerge::keys(Keys& key) {
    key("itemId", itemId)("count", count)("seq", seq)("equipList", equipList, When::Given);
}

void S2CEquipMerge::keys(Keys& key) {
    // The field is called sequenceId here, but its key is "seq", as in the request.
    key.always()("itemId", itemId)("count", count)("seq", sequenceId);
    key.onSuccess()("newEquipList", newEquipList);
    key.onFailure()("bagData", bagData, When::Present);
}

void C2SEquipMergeCD::keys(Keys& key) { key("guid", guid)("opType", opType)("seq", seq)("cdTime", cdTime); }

void S2CEquipMergeCD::keys(Keys& key) {
    key.always()("guid", guid)("gems", gems)("seq", seq);
    key.onSuccess()("equipInfo", equipInfo);
    key.onFailure()("bagData", bagData, When::Present);
}

void C2SEquipMergeConfirm::keys(Keys& key) { key("guidList", guidList, When::Given)("seq", seq); }

void S2CEquipMergeConfirm::keys(Keys& key) {
    key.always()("guidList", guidList)("newEquipList", newEquipList)("seq", seq);
    key.onFailure()("bagData", bagData, When::Present)("serverTime", serverTime);
}

// The board took an upgrade for done too early: the clock is set right before anybody hears of it.
void S2CEquipMergeConfirm::Parse(Source body) {
    // This has to run first, since it fills serverTime. That key is read only after a failure, so
    // a success leaves it at 0 and the clock untouched.
    Reply::Parse(body);
    if (serverTime != 0) ServerClock::set(serverTime);
}

bool S2CEquipMergeConfirm::usable() const {
    // A failure passes, so that its bag can be used. A success needs one piece for each guid and
    // no null among them: two guids with one piece are refused.
    return !Succeed() ||
           (guidList.size() == newEquipList.size() && !std::ranges::count(newEquipList, nullptr));
}

void C2SUseEquip::keys(Keys& key) { key("itemId", itemId)("equipType", equipType)("index", index); }

void S2CUseEquip::keys(Keys& key) {
    key.always()("itemId", itemId)("equipType", equipType)("index", index)("stars", stars);
}
