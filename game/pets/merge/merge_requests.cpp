// How the server hears of the board: one request at a time, each kept on the phone until it is answered.
#include "engine/world/timer.h"
#include "game/analytics/item_change_reason.h"
#include "game/analytics/log_manager.h"
#include "game/core/event_manager.h"
#include "game/core/server_clock.h"
#include "game/data/local_storage.h"
#include "game/data/on_the_way.h"
#include "game/data/profile_manager.h"
#include "game/login/login_manager.h"
#include "game/net/messages/equipment.h"
#include "game/net/net_error_code.h"
#include "game/net/request.h"
#include "game/pets/merge/merge_manager.h"

namespace {

using EquipError = NetErrorCode::EquipError;
// The board and the queue lie under separate keys, so recoverLastContext reads both and takes them
// over together or not at all.
constexpr std::string_view STORAGE_MAP_KEY = "WeaponMapData", MERGE_REQUEST_KEY = "CacheMergeRequest";

List<Shared<EquipInfo>> bagOfProfile() {
    const auto* bag = KProfileManager::Instance().getEquipInfoList();
    return bag ? *bag : nullptr;
}

// Compares guids and counts, not item ids or waiting times. A null stack in the bag counts as a
// mismatch, so a bag that passes can be read without null checks.
bool isServerDataMatchDic(const List<Shared<EquipInfo>>& bag, const MergeBoard::EquipDic& pieces) {
    return bag.size() == pieces.size() && std::ranges::all_of(bag, [&](const auto& stack) {
               const auto own = stack ? pieces.find(stack->guid) : pieces.end();
               return own != pieces.end() && own->second.itemCount == stack->itemCount;
           });
}

// None when any of it is damaged.
std::optional<std::deque<MergeRequest>> storedRequests() {
    // The default "[]" makes a deleted key an empty queue rather than a damaged one.
    const Json stored = parseJson(LocalStorage::GetString(MERGE_REQUEST_KEY, "[]"));
    if (!stored.is_array()) return {};
    std::deque<MergeRequest> requests;
    for (const Json& entry : stored) {
        auto request = MergeRequest::parse(entry);
        // One bad entry discards the whole queue, because each request builds on the state left by
        // those ahead of it.
        if (!request) return {};
        requests.push_back(std::move(*request));
    }
    return requests;
}

// A waiting piece that the server has ready was finished by a request whose answer never came.
void finishWhatIsReady(MergeBoard& board, std::deque<MergeRequest>& requests,
                       const List<Shared<EquipInfo>>& bag) {
    // The bag has to match the state just before the oldest open request, or the board itself when
    // nothing is open. This is a copy on purpose: the loop below erases entries from the very map
    // it may come from.
    const MergeBoard::EquipDic expected = requests.empty() ? board.getClientEquipDic() : requests.front().equipDic;
    for (const auto& [guid, piece] : expected) {
        const auto isIt = [guid](const auto& stack) { return stack && stack->guid == guid; };
        if (guid <= MergeBoard::GUID_MIN || std::ranges::any_of(bag, isIt)) continue;
        board.replace(guid, EquipInfo(piece.itemId, 1));
        // The stored snapshots must follow, or the comparison with the bag would fail. The waiting
        // entry goes and the ready stack, keyed by item id, grows by one: with two ready pieces of
        // item 5 it becomes 3, with none it starts at 0 and becomes 1.
        for (MergeRequest& waiting : requests) {
            waiting.equipDic.erase(guid);
            ++waiting.equipDic.try_emplace(piece.itemId, piece.itemId, 0).first->second.itemCount;
        }
    }
}

// Covers the tiles and the bubbles. A stored piece whose item has no config row makes the whole
// stored board unusable.
bool holdsKnownPieces(const MergeBoard& board) {
    const auto isKnown = [](const EquipInfo& piece) {
        return MergeManager::getEquipConfigById(piece.itemId).id != 0;
    };
    for (int tile = 0; tile < board.tileCount(); ++tile)
        if (const auto piece = board.pieceOn(tile); piece && !isKnown(*piece)) return false;
    return std::ranges::all_of(board.getBubbleDic(),
                               [&](const auto& bubble) { return isKnown(bubble.second); });
}

}  // namespace

Json MergeRequest::toJson() const {
    return {{"seq", seq},
            {"rType", int{rType}},
            {"request", request->ToJson()},
            {"equipDic", writeEquipDic(equipDic)}};
}

// The number is stored twice, beside the body and inside it, and both must agree. The values of
// requestType are stored too, so renumbering them would make queues already on a phone unreadable
// or turn one kind into another.
std::optional<MergeRequest> MergeRequest::parse(const Json& json) {
    const auto seq = as<int32_t>(member(json, "seq"));
    const Json& body = member(json, "request");
    const auto before = readEquipDic(member(json, "equipDic"));
    if (!before || as<int32_t>(member(body, "seq")) != seq) return {};
    switch (as<int32_t>(member(json, "rType"))) {
        case Merge: return MergeRequest{seq, Merge, C2SEquipMerge::parse(body), *before};
        case Confirm: return MergeRequest{seq, Confirm, C2SEquipMergeConfirm::parse(body), *before};
        case ReduceCD: return MergeRequest{seq, ReduceCD, C2SEquipMergeCD::parse(body), *before};
        default: return {};
    }
}

void MergeManager::saveMapDataToLocal() const {
    LocalStorage::SetString(STORAGE_MAP_KEY, writeJson(board_.toJson()));
}

// What is stored counts when it goes on exactly from where the server stands.
bool MergeManager::recoverLastContext() {
    auto stored = MergeBoard::parse(parseJson(LocalStorage::GetString(STORAGE_MAP_KEY)), board_.rows());
    auto requests = storedRequests();
    if (!stored || !requests || !holdsKnownPieces(*stored)) return false;

    KProfileManager& profile = KProfileManager::Instance();
    // The server has already handled this request and its answer was lost. Requests go out one at
    // a time, so dropping the head is enough. With the server at 7, a queue of 7, 8, 9 becomes 8,
    // 9 and goes on; a queue that starts at 9 is refused, because 8 is lacking.
    if (!requests->empty() && requests->front().seq == profile.MergeSeqId()) requests->pop_front();
    if (!requests->empty() && requests->front().seq - 1LL != profile.MergeSeqId()) return false;
    // Must run before the comparison, since it changes both the stored board and the snapshots
    // that are compared with the bag.
    finishWhatIsReady(*stored, *requests, bagOfProfile());
    if (!isServerDataMatchDic(bagOfProfile(),
                              requests->empty() ? stored->getClientEquipDic() : requests->front().equipDic))
        return false;

    // Members change from here on; every refusal above leaves the current board and queue as they
    // were.
    board_ = std::move(*stored);
    cacheMergeRequestList = std::move(*requests);
    for (const auto& piece : bagOfProfile())  // an answer that never came may have cut a wait
        if (MergeBoard::isWaiting(*piece)) board_.replace(piece->guid, *piece);
    // New requests are numbered after those that still wait.
    if (!cacheMergeRequestList.empty()) profile.SetMergeSeqId(cacheMergeRequestList.back().seq);
    return true;
}

// Drops every open request, as they describe changes to a board that no longer exists. netFlag
// stays as it is: a request may still be on its way, and sendHead recognises its late answer by
// the number.
void MergeManager::initFromServer() {
    cacheMergeRequestList.clear();
    LocalStorage::DeleteKey(MERGE_REQUEST_KEY);
    board_ = MergeBoard(board_.rows());
    board_.add(bagOfProfile());
    saveMapDataToLocal();
}

// The number is taken from the profile and written back at once, so the next change gets the
// following one even while this one is unanswered. The caller passes the pieces as they were
// before its change, because recoverLastContext compares them with the server's bag.
template <class Message>
void MergeManager::addToRequestList(MergeRequest::requestType kind, Message message,
                                    MergeBoard::EquipDic before) {
    KProfileManager& profile = KProfileManager::Instance();
    message.seq = profile.MergeSeqId() + 1;
    profile.SetMergeSeqId(message.seq);
    cacheMergeRequestList.push_back(
        {message.seq, kind, std::make_shared<Message>(message), std::move(before)});
    processCurrentRequest();
}

// Fewer than three tiles change nothing and give an empty result. The first tile of the group must
// hold a piece, as its item id stands for the whole group.
MergeManager::Tiles MergeManager::mergeWeapon(const Tiles& group) {
    if (group.size() < 3) return {};
    // Has to be taken before board_.merge, which uses up the pieces.
    auto before = board_.getClientEquipDic();
    C2SEquipMerge merge;
    merge.itemId = board_.pieceOn(group.front())->itemId;

    const EquipConfig next = getNextEquipConfigById(merge.itemId);
    const int64_t now = ServerClock::now();
    int64_t guid = now * 100;
    while (before.contains(guid)) guid += 100;  // the clock may have been set back
    // The clock runs in milliseconds and cd in seconds: with a cd of 60 the piece is ready 60,000
    // after now. The LL keeps the product in 64 bits.
    const auto merged = board_.merge(group, EquipInfo(guid, next.id, 1, now + next.cd * 1000LL));
    merge.count = merged.consumed;
    merge.equipList = merged.made;
    addToRequestList(MergeRequest::Merge, merge, std::move(before));
    saveMapDataToLocal();
    return merged.tiles;
}

// The board stays unchanged until the answer comes; onEquipMergeConfirm then puts the ready pieces
// in place.
void MergeManager::equipUpgrade(const std::vector<int64_t>& guids) {
    C2SEquipMergeConfirm confirm;
    confirm.guidList = guids;
    addToRequestList(MergeRequest::Confirm, confirm, board_.getClientEquipDic());
}

// The callback is kept apart from the request and isn't stored, so a request taken up again after
// a restart finishes without one.
void MergeManager::speedUp(int64_t guid, Pay opType, int32_t cdTime, CutCallback callback) {
    cutCDCallback = std::move(callback);
    C2SEquipMergeCD cut;
    cut.guid = guid;
    cut.opType = static_cast<int32_t>(opType);
    cut.cdTime = cdTime;
    addToRequestList(MergeRequest::ReduceCD, cut, board_.getClientEquipDic());
}

// The lambda keeps the number, not the reference to the head, since the queue can be rebuilt
// before the answer comes. netFlag is cleared first because each branch may lead to another send,
// which processCurrentRequest refuses while it is set.
template <class Reply>
void MergeManager::sendHead(void (MergeManager::*onReply)(const Reply&)) {
    netFlag = true;
    const MergeRequest& head = cacheMergeRequestList.front();
    request<Reply>(*this, *head.request, [=, this, seq = head.seq](const Answer<Reply>& answer) {
        netFlag = false;
        if (!isHead(seq)) processCurrentRequest();  // the board was built anew meanwhile
        else if (!answer) retryLater();
        else (this->*onReply)(*answer.reply);
    });
}

// Stores the whole queue before sending, so a request survives if the app ends before its answer.
// While another request is under way or the player isn't logged in, storing is all it does.
void MergeManager::processCurrentRequest() {
    if (cacheMergeRequestList.empty()) return LocalStorage::DeleteKey(MERGE_REQUEST_KEY);
    Json stored = Json::array();
    for (const MergeRequest& waiting : cacheMergeRequestList) stored.push_back(waiting.toJson());
    LocalStorage::SetString(MERGE_REQUEST_KEY, writeJson(stored));

    if (netFlag || !LoginManager::Instance().IsLogin()) return;
    switch (cacheMergeRequestList.front().rType) {
        case MergeRequest::Merge: return sendHead(&MergeManager::onEquipMerge);
        case MergeRequest::Confirm: return sendHead(&MergeManager::onEquipMergeConfirm);
        default: return sendHead(&MergeManager::onSpeedupMerge);
    }
}

bool MergeManager::isHead(int32_t seq) const {
    return !cacheMergeRequestList.empty() && cacheMergeRequestList.front().seq == seq;
}

// The queue must not be empty, so handlers check isHead first. Popping stores the shorter queue
// and sends the next request at once.
void MergeManager::finishHead() {
    cacheMergeRequestList.pop_front();
    processCurrentRequest();
}

void MergeManager::retryLater() {
    after(*this, 5, [this] { processCurrentRequest(); });
}

void MergeManager::onEquipMerge(const S2CEquipMerge& reply) {
    constexpr int unused = 705;
    const int code = reply.errorCode;
    // An error in this range has the board built anew from the bag in the reply; the code excepted
    // here goes on to the check below.
    if (code >= EquipError::MERGE_ITEM_COUNT_WRONG && code <= EquipError::MERGE_NEW_EQUIP_WRONG &&
        code != unused)
        return handleErrorMsg(reply.bagData, code);
    if (!reply.Succeed()) return;  // it goes out again with the next request
    if (!isHead(reply.sequenceId)) return retryLater();

    finishHead();
    const auto& made = reply.newEquipList;
    LogManager::Instance().logEquipMerge(reply.count, reply.itemId, static_cast<int>(made.size()),
                                         !made.empty() && made.front() ? made.front()->itemId : 0);
}

void MergeManager::onEquipMergeConfirm(const S2CEquipMergeConfirm& reply) {
    if (reply.errorCode == EquipError::MERGE_CONFIRM_TIME_WRONG) return retryLater();
    if (!reply.Succeed()) return handleErrorMsg(reply.bagData, reply.errorCode);
    if (!isHead(reply.seq)) return retryLater();

    mergeUpgradeParam upgrade;
    upgrade.guidList = reply.guidList;
    Json counts = Json::object();
    // The two lists run in parallel: piece i of newEquipList takes the place of guid i. A guid for
    // which replace gives no tile is left out of upgradeTileList.
    for (std::size_t i = 0; i < reply.guidList.size(); ++i) {
        const EquipInfo& ready = *reply.newEquipList[i];
        if (const auto tile = board_.replace(reply.guidList[i], ready))
            upgrade.upgradeTileList.push_back(*tile);
        counts[std::to_string(ready.itemId)] = ready.itemCount;
    }
    // Board and queue are both up to date before the event, so its listeners can read the board or
    // add requests.
    saveMapDataToLocal();
    finishHead();
    EventManager::Instance().TriggerEvent(EventKeys::MergeUpgradeEnd, upgrade);
    checkNewEquip(upgrade.upgradeTileList);
    LogManager::Instance().logEquipConfirm(writeJson(counts));
}

void MergeManager::onSpeedupMerge(const S2CEquipMergeCD& reply) {
    if (reply.errorCode == EquipError::MERGE_CD_GEM_NOT_ENOUGH ||
        reply.errorCode == EquipError::MERGE_CD_GEM_WRONG) {
        // A refusal over gems leaves the board as it is: the request is done with and the caller
        // gets the code, without a rebuild.
        if (!isHead(reply.seq)) return;
        finishHead();
        return answerSpeedUp(reply.errorCode);
    }
    if (!reply.Succeed()) return handleErrorMsg(reply.bagData, reply.errorCode);
    if (!isHead(reply.seq)) return retryLater();

    KProfileManager& profile = KProfileManager::Instance();
    // With 100 gems held and 80 as the adjusted balance of the server, 20 are booked as spent
    // under their own reason. Where there is no drop, the balance is simply set.
    const int64_t price = profile.Gems() - OnTheWay::leftOutOf(reply.gems, ItemType::Gem);
    if (reply.gems >= 0 && price > 0)
        profile.use(ItemType::Gem, price, ItemChangeReason::WEAPON_UPGRADE_CUT_CD);
    else profile.SetGems(reply.gems);
    const auto tile = board_.replace(reply.guid, *reply.equipInfo);
    saveMapDataToLocal();
    finishHead();
    answerSpeedUp(0, tile.value_or(-1));
    if (tile) checkNewEquip({*tile});
}

// The slot is emptied before the call, so a callback may start another speedUp without losing the
// new callback, and none is called twice. An empty slot is normal, as handleErrorMsg comes here
// for every kind of request.
void MergeManager::answerSpeedUp(int errorCode, int tile) {
    if (const auto callback = std::exchange(cutCDCallback, nullptr)) callback(errorCode, tile);
}

// Takes the same path as a disagreement, so open requests are dropped and listeners get MergeError
// with the timeout code.
void MergeManager::resetMergeData(const List<Shared<EquipInfo>>& bagData) {
    handleErrorMsg(bagData, NetErrorCode::TimeOut::TIMEOUT);
}

void MergeManager::handleErrorMsg(const List<Shared<EquipInfo>>& bag, int errorCode) {
    // The profile comes first because initFromServer reads the bag from there. A reply without a
    // bag leaves the profile's bag in place, and the board is rebuilt from that.
    if (!bag.missing()) KProfileManager::Instance().setEquipList(bag);
    initFromServer();
    // The rebuild has dropped any open speedUp, so its caller must be told here or would wait for
    // good.
    answerSpeedUp(errorCode);
    mergeErrorParam error;
    error.errorCode = errorCode;
    EventManager::Instance().TriggerEvent(EventKeys::MergeError, error);
}
