#pragma once

#include <deque>
#include <set>

#include "game/core/singleton.h"
#include "game/pets/merge/merge_request.h"

struct S2CEquipMerge;
struct S2CEquipMergeCD;
struct S2CEquipMergeConfirm;

// Owns the merge board. Every change is made at once and stored on the phone; the server hears of it through a
// queue of numbered requests, and when it disagrees the board is built anew from its bag.
class MergeManager : public Singleton<MergeManager> {
public:
    using Tiles = MergeBoard::Tiles;

    MergeManager();
    void init();  // once for each login: the stored board if it fits the server's bag, else the bag

    // The board
    const MergeBoard& board() const { return board_; }
    Tiles getAccessNeighbor(int from, int to) const;  // no merge for a piece without a next level
    Tiles mergeWeapon(const Tiles& group);
    std::optional<int> swapMapData(int from, int to);  // see MergeBoard::move
    Tiles useBubble(int64_t guid);
    void resetMergeData(const List<Shared<EquipInfo>>& bagData);  // as a new island brings it

    // Pieces won in play
    void addInGameObtain(Shared<EquipInfo> equipInfo) { obtainInGameList.push_back(std::move(equipInfo)); }
    void handleInGameObtain();  // puts them onto the board
    bool hasNewTip();           // a new piece has come, or a wait is over
    void clearNewTip() { obtainNewEquip = isEquipTimeUp = false; }

    // The wait of a new piece
    enum class WaitBand { Ready, Automatic, Free, SpeedUp };
    enum class Pay { Gems = 1, Ad };
    using CutCallback = std::function<void(int errorCode, int tile)>;
    static int32_t secondsLeft(const EquipInfo& piece);
    WaitBand bandOf(const EquipInfo& piece) const;
    int32_t gemsToFinish(const EquipInfo& piece) const;
    void equipUpgrade(const std::vector<int64_t>& guids);  // ends with "MergeUpgradeEnd"
    void speedUp(int64_t guid, Pay opType, int32_t cdTime, CutCallback callback);
    void processCurrentRequest();  // sends the oldest request, unless it is on its way

    // A ready piece that is better than the one in use is offered once, by "MergeGetNewEquip".
    void checkNewEquip(const Tiles& tiles);
    void clearUseEquipDic() { useEquipDic.clear(); }
    void updateMaxWeaponId(int weaponId);

    // What a piece is
    struct EquipConfig {
        int32_t id = 0;  // 0: there is no such row
        int32_t upgradeId = 0, cd = 0, lv = 0, property = 0, starsAdd = 0;
    };
    static bool isShovel(int id) { return id > shovelsFrom; }
    static int levelOf(int id) { return isShovel(id) ? id - shovelsFrom : id; }
    static EquipConfig getEquipConfigById(int id);
    static EquipConfig getNextEquipConfigById(int id) {
        return getEquipConfigById(getEquipConfigById(id).upgradeId);
    }
    static std::string getWeaponIconName(int id);  // a sprite of the equipment's atlas
    static std::string getWeaponBigIconName(int id) { return getWeaponIconName(id) + "_big"; }
    static std::string bonusText(int id);  // "Attack reward: +10%"

    enum class Tab { Attack, Raid } weaponTab = Tab::Attack;  // of the screen

private:
    static constexpr int shovelsFrom = 100;
    struct MaxWeapon {
        int weaponId = 0, tileIndex = 0;
    };

    void saveMapDataToLocal() const;
    void useNewEquip(const MaxWeapon& weapon);

    // The queue: merge_requests.cpp
    bool recoverLastContext();
    void initFromServer();
    template <class Message>
    void addToRequestList(MergeRequest::requestType kind, Message message, MergeBoard::EquipDic before);
    template <class Reply>
    void sendHead(void (MergeManager::*onReply)(const Reply&));
    bool isHead(int32_t seq) const;
    void finishHead();
    void retryLater();
    void onEquipMerge(const S2CEquipMerge& reply);
    void onEquipMergeConfirm(const S2CEquipMergeConfirm& reply);
    void onSpeedupMerge(const S2CEquipMergeCD& reply);
    void answerSpeedUp(int errorCode, int tile = -1);
    void handleErrorMsg(const List<Shared<EquipInfo>>& bag, int errorCode);

    MergeBoard board_;
    int32_t freeSeconds = 60, autoFreeSeconds = 30, secondPerGems = 900;

    std::deque<MergeRequest> cacheMergeRequestList;
    bool netFlag = false;  // the head is on its way
    CutCallback cutCDCallback;

    List<Shared<EquipInfo>> obtainInGameList;
    bool obtainNewEquip = false, isEquipTimeUp = false;

    MaxWeapon bestCannon, bestShovel;  // of the ready pieces seen
    std::set<int> useEquipDic;         // offered since the screen has opened
};
