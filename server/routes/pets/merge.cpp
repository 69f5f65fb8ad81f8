// The merge board. The game plays ahead and tells what it has done in numbered requests, which may be hours old.
#include "game/net/net_error_code.h"
#include "server/route.h"
#include "server/routes/pets/equipment.h"
#include "server/routes/store/ads.h"

namespace {

using MergeError = NetErrorCode::EquipError;
// Splits the guids in the bag: up to here a guid is the equipment id of a ready stack, above it
// the guid of a single piece that waits.
constexpr int64_t lastGuidOfStacks = 100'000;

int32_t waitRule(const Realm& realm, std::string_view name) {
    return as<int32_t>(member(member(realm.config("generalConfig"), "equipFuncConfig"), name));
}

// The game builds its board anew from the bag.
Json failureWithBag(const Player& player, int code) {
    return {{"errorCode", code},
            {"bagData", player.bagData.empty() ? Json::array() : writeValue(player.bagData)}};
}

// Any higher number is taken: the game never counts back, whatever was refused.
template <Route::Answer answer>
Json inSequence(Request& request) {
    // Gaps are fine, steps back are not: after 7, a 9 is taken, and an 8 that comes later gets the
    // bag instead.
    const auto seq = static_cast<int32_t>(request.number("seq"));
    if (seq <= request.player.mergeSeq)
        return failureWithBag(request.player, MergeError::MERGE_SEQUENCE_ID_WRONG);
    Json reply = answer(request);
    // A refused request does not use up its number, so the game may send the same one again.
    if (!reply.contains("errorCode")) request.player.mergeSeq = seq;
    return reply;
}

Shared<EquipInfo> waitingPiece(const Player& player, int64_t guid) {
    const auto piece = std::ranges::find(player.bagData, guid, &EquipInfo::guid);
    // Without the bound, an equipment id sent as a guid would find the ready stack, and
    // finishUpgrade would erase all of it.
    return guid > lastGuidOfStacks && piece != player.bagData.end() ? *piece : nullptr;
}

// The caller must hold a pointer of its own, not a reference to the entry in the bag: the erase
// drops that entry before itemId is read. The answer is a stack of one, the piece just added and
// not the new total.
Json finishUpgrade(Player& player, const Shared<EquipInfo>& piece) {
    std::erase(player.bagData, piece);
    addReadyPieces(player, piece->itemId, 1);
    return EquipInfo(piece->itemId, 1).ToJson();
}

Json equipMerge(Request& request) {
    auto& [player, body, realm] = request;
    const auto id = as<int32_t>(member(body, "itemId")), count = as<int32_t>(member(body, "count"));
    const auto nextId = as<int32_t>(member(equipRow(realm, id), "upgradeId"));
    // Pieces merge in fives, with at most one group of three besides: 3, 5, 8, 10 and 13 pass,
    // while 4, 6 and 11 do not.
    if (count < 3 || (count % 5 != 0 && count % 5 != 3))
        return failureWithBag(player, MergeError::MERGE_ITEM_COUNT_WRONG);
    if (equipRow(realm, nextId).is_null())
        return failureWithBag(player, MergeError::MERGE_EQUIP_CONFIG_WRONG);
    if (readyPieces(player, id) < count) return failureWithBag(player, MergeError::MERGE_EQUIP_NOT_EXIST);

    const auto made = as<List<Shared<EquipInfo>>>(member(body, "equipList"));
    std::set<int64_t> guids;
    // The game has already named the new pieces, so each is checked: the next equipment, a single
    // piece, and a guid that is neither in the bag nor twice in this list. The set takes a guid
    // only after the other checks.
    const auto isRight = [&](const Shared<EquipInfo>& piece) {
        return piece && piece->itemId == nextId && piece->itemCount == 1 && piece->upgradeTime >= 0 &&
               piece->guid > lastGuidOfStacks && !waitingPiece(player, piece->guid) &&
               guids.insert(piece->guid).second;
    };
    // Five pieces make two and three make one: 13 gives 13 / 5 * 2 + 3 / 3 = 5 new pieces.
    if (std::ssize(made) != count / 5 * 2 + count % 5 / 3 || !std::ranges::all_of(made, isRight))
        return failureWithBag(player, MergeError::MERGE_NEW_EQUIP_WRONG);

    // Nothing refuses from here on, so a refused merge leaves the bag as it was.
    addReadyPieces(player, id, -count);
    player.bagData.insert(player.bagData.end(), made.begin(), made.end());
    return {{"itemId", id}, {"count", count}, {"newEquipList", writeValue(made)}};
}

Json equipMergeConfirm(Request& request) {
    auto& [player, body, realm] = request;
    constexpr int32_t secondsOfGrace = 2;  // the two clocks are never quite the same
    // The last seconds of a wait are free: with freeSeconds at 60, a piece with up to 62 seconds
    // left may be confirmed.
    const int64_t latest = realm.now() + (waitRule(realm, "freeSeconds") + secondsOfGrace) * 1000LL;
    const auto asked = as<List<int64_t>>(member(body, "guidList"));
    // A pass that only checks: one piece that is too early refuses the whole request before any
    // other is finished.
    for (const int64_t guid : asked)
        if (const auto piece = waitingPiece(player, guid); piece && piece->upgradeTime > latest)
            return {{"errorCode", MergeError::MERGE_CONFIRM_TIME_WRONG}, {"serverTime", realm.now()}};

    Json guids = Json::array(), ready = Json::array();
    for (const int64_t guid : asked) {
        // Looked up again because finishing changes the bag. A guid that is listed twice, or was
        // confirmed earlier, finds nothing now and is skipped, so no piece is credited twice.
        const auto piece = waitingPiece(player, guid);
        if (!piece) continue;
        guids.push_back(guid);
        ready.push_back(finishUpgrade(player, piece));
    }
    return {{"guidList", std::move(guids)}, {"newEquipList", std::move(ready)}};
}

int64_t secondsThatAnAdCuts(const Realm& realm) {
    for (const Json& slot : member(realm.table("ad_slots"), "configRewardAd"))
        if (as<int32_t>(member(slot, "id")) == AdSlotId::MergeSpeedUp)
            return as<int64_t>(member(slot, "equipCDTime"));
    return 0;
}

// 0, or why the wait stays as it is.
int cutWait(Request& request, EquipInfo& piece) {
    auto& [player, body, realm] = request;
    constexpr int withGems = 1, withAd = 2;
    const int64_t left = std::max<int64_t>(piece.upgradeTime - realm.now(), 0) / 1000;
    if (request.number("opType") == withGems) {
        const int64_t secondsPerGem = std::max(waitRule(realm, "secondPerGems"), 1);
        // Rounded up: 61 seconds at 60 per gem cost 2 gems. A wait that is over costs 0.
        const int64_t gems = (left + secondsPerGem - 1) / secondsPerGem;
        if (player.gems < gems) return MergeError::MERGE_CD_GEM_NOT_ENOUGH;
        player.gems -= static_cast<int32_t>(gems);
        // A time of 0 lies in the past, so equipMergeCD finishes the piece at once.
        piece.upgradeTime = 0;
        return 0;
    }
    // The view is counted only if the request really asks for the ad.
    if (request.number("opType") != withAd || !countAdView(player, realm, AdSlotId::MergeSpeedUp))
        return MergeError::MERGE_CD_GEM_WRONG;
    piece.upgradeTime -= secondsThatAnAdCuts(realm) * 1000;
    return 0;
}

Json equipMergeCD(Request& request) {
    auto& [player, body, realm] = request;
    const auto piece = waitingPiece(player, request.number("guid"));
    const int refusal = piece ? cutWait(request, *piece) : MergeError::MERGE_CD_GEM_WRONG;
    // Built after cutWait, so the gems are those left after paying.
    Json reply{{"guid", request.number("guid")}, {"gems", player.gems}};
    // If an ad left some of the wait, the piece itself is told with its new time; otherwise it
    // joins the ready stack, and the answer is that stack of one.
    if (refusal) reply.update(failure(refusal));
    else
        reply["equipInfo"] =
            piece->upgradeTime > realm.now() ? piece->ToJson() : finishUpgrade(player, piece);
    return reply;
}

Json useEquip(Request& request) {
    auto& [player, body, realm] = request;
    const auto id = as<int32_t>(member(body, "itemId"));
    const Json& row = equipRow(realm, id);
    // An unknown id falls to the raid weapon here, but the check of the row refuses it before
    // anything is written.
    int32_t& inUse = member(row, "type") == "attack" ? player.attackWeapon : player.raidWeapon;
    // A weapon is replaced only by one with a higher id. The piece has to be ready but is not
    // taken from the bag.
    if (row.is_null() || id <= inUse || readyPieces(player, id) == 0)
        return failure(MergeError::USE_EQUIP_LEVEL_LOW);

    inUse = id;
    // Since the id in use only goes up, the same equipment cannot bring its stars twice.
    player.stars += as<int32_t>(member(row, "starsAdd"));
    return {{"itemId", id},
            {"equipType", member(row, "type")},
            {"index", request.number("index")},
            {"stars", player.stars}};
}

const Route mergeRoutes[] = {
    {"logic.logicHandler.equipMerge", "S2CEquipMerge", inSequence<equipMerge>},
    {"logic.logicHandler.equipMergeConfirm", "S2CEquipMergeConfirm", inSequence<equipMergeConfirm>},
    {"logic.logicHandler.equipMergeCD", "S2CEquipMergeCD", inSequence<equipMergeCD>},
    {"logic.logicHandler.useEquip", "S2CUseEquip", useEquip, Same{{"itemId"}, Same::AsLast}},
};

}  // namespace
