#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "engine/base/signal.h"
#include "game/core/event_params.h"
#include "game/core/singleton.h"
#include "game/data/records/profile.h"
#include "game/data/records/reward.h"

// Holds the player's profile and is the only writer of what the player owns. Every change is announced as
// "ItemChanged" and, with a reason, recorded. An operation that refuses answers false and changes nothing.
class KProfileManager : public Singleton<KProfileManager> {
public:
    // None before the first login; what is counted reads as 0 then.
    const Shared<KProfile>& Profile() const { return _profile; }
    void SetProfile(Shared<KProfile> profile) { _profile = std::move(profile); }
    void SetProfile(Shared<KProfile> profile, int32_t recoverSpinThreshold,
                    Shared<SeasonCardData> currentSeasonalCardData);  // a full login
    std::string UserId() const;                                       // "null" without a profile
    Shared<KPlayer> getSelfInfo() const;

    int64_t Coins() const { return field(&KProfile::coins); }
    int32_t Gems() const { return field(&KProfile::gems); }
    int32_t Tokens() const { return field(&KProfile::tokens); }
    int32_t Tokens2() const { return field(&KProfile::tokens2); }
    int32_t Stars() const { return field(&KProfile::stars); }
    int32_t Spins() const { return field(&KProfile::spins); }
    int32_t Shields() const { return field(&KProfile::shields); }
    int64_t SpinsRecoverTime() const { return field(&KProfile::spinsRecoverTime); }
    int32_t IapCount() const { return field(&KProfile::iapCount); }
    int32_t SaveTheDogEnergy() const { return field(&KProfile::saveDogEnergy); }
    int32_t SaveTheDogLevel() const { return field(&KProfile::saveDogLevel); }

    int32_t IslandId() const;
    void SetIslandId(int32_t id);
    bool ReachedMaxIsland() const { return field(&KProfile::reachedMaxIsland) == 1; }
    void SetReachedMaxIsland(int32_t reached) { setField(&KProfile::reachedMaxIsland, reached); }
    int32_t MergeSeqId() const { return field(&KProfile::mergeSeq); }
    void SetMergeSeqId(int32_t id) { setField(&KProfile::mergeSeq, id); }
    int32_t AttackWeapon() const { return field(&KProfile::attackWeapon); }
    void SetAttackWeapon(int32_t equipId) { setField(&KProfile::attackWeapon, equipId); }
    int32_t RaidWeapon() const { return field(&KProfile::raidWeapon); }
    void SetRaidWeapon(int32_t equipId) { setField(&KProfile::raidWeapon, equipId); }

    // Gains and uses. A gain below 0 is refused, and so is a use of more than there is.
    bool AddCoins(int64_t delta, std::string_view reason) { return gain(ItemType::Coin, delta, reason); }
    bool CostCoins(int64_t num, std::string_view reason) { return use(ItemType::Coin, num, reason); }
    bool AddGems(int32_t delta, std::string_view reason) { return gain(ItemType::Gem, delta, reason); }
    bool CostGems(int32_t num, std::string_view reason) { return use(ItemType::Gem, num, reason); }
    bool AddTokens(int32_t delta, std::string_view reason) { return gain(ItemType::Token, delta, reason); }
    bool CostTokens(int32_t num, std::string_view reason) { return use(ItemType::Token, num, reason); }
    bool AddTokens2(int32_t delta, std::string_view reason) { return gain(ItemType::Token2, delta, reason); }
    bool CostTokens2(int32_t num, std::string_view reason) { return use(ItemType::Token2, num, reason); }
    bool AddSaveTheDogEnergy(int32_t delta, std::string_view reason) {
        return gain(ItemType::SaveTheDogEnergy, delta, reason);
    }
    bool CostSaveTheDogEnergy(int32_t num, std::string_view reason) {
        return use(ItemType::SaveTheDogEnergy, num, reason);
    }
    bool AddSpins(int32_t delta, bool anim = false, std::function<void()> onAnimFinish = {},
                  std::string_view reason = {});
    bool CostSpins(int32_t delta, std::string_view reason);
    bool AddShields(int32_t delta, bool anim = false, std::string_view reason = {});
    bool CostShields(int32_t delta, std::string_view reason = {});  // as the server says: they may go below 0
    bool AddStars(int32_t delta, bool refreshUI = true) {           // below 0 as well
        return change(changeOf(ItemType::Star), Way::Gain, delta, {}, refreshUI);
    }

    // Any counter by its kind
    int64_t held(ItemType counter) const;
    bool gain(ItemType counter, int64_t amount, std::string_view reason);
    bool use(ItemType counter, int64_t amount, std::string_view reason);
    void takeOut(ItemType counter, int64_t amount);  // unseen: it will be credited again

    // The server's totals
    void SetCoins(int64_t coins) { set(ItemType::Coin, coins); }
    void SetGems(int32_t gems) { set(ItemType::Gem, gems); }
    void SetStars(int32_t stars, bool refreshUI = true) { set(ItemType::Star, stars, refreshUI); }
    void SetSaveTheDogEnergy(int32_t energy) { set(ItemType::SaveTheDogEnergy, energy); }
    void SetSaveTheDogLevel(int32_t level);
    void checkCoins(int64_t coins);  // corrects and reports a difference
    void checkGems(int32_t gems);
    bool RefreshSpins(int32_t spins, bool ignoreFlag = false);
    bool RefreshRecoverTime(int64_t timeRecover);
    void updateIapTotal(int32_t iapTotal);
    void updateIapCount(int32_t iapCount);

    // Rewards
    bool addRewardItems(const List<Shared<Item>>& items, std::string_view reason);
    void addOneRewardItem(const Shared<Item>& item, std::string_view reason);  // when it has flown in
    Signal<int32_t> onSpinsFlownIn;  // how many: the slot shows it above its counter

    // Items that open an event, and others that wait to be used; none without a profile
    List<Shared<Item>>* getItemToActivitys() const { return list(&KProfile::activityItems); }
    void addItemToActivity(const Shared<Item>& item);
    void removeItemToActivity(int32_t itemId, int64_t guid);
    List<Shared<Item>>* getBagItemList() const { return list(&KProfile::bagItem); }

    // Cards, of the season's album or the regular one by their id
    int32_t GetCardCount(int32_t cardId) const;
    bool HasCard(int32_t cardId) const { return GetCardCount(cardId) > 0; }
    void AddCard(int32_t cardId, int32_t cnt, std::string_view reason = {});
    void CostCard(int32_t cardId, int32_t cnt);
    void UpdateCard(int32_t cardId, int32_t cnt);
    List<int32_t> getSpareCardIdList() const;
    Shared<SeasonCardData> getSeasonCardData() const { return field(&KProfile::seasonCardData); }
    Shared<CardsForChestInfo> getCardForChestInfo(int32_t boxId) const;  // a blank one for an unknown box
    void updateCardsForChestInfo(int32_t boxId, Shared<CardsForChestInfo> info);

    // Equipment
    List<Shared<EquipInfo>>* getEquipInfoList() const { return list(&KProfile::bagData); }
    void setEquipList(List<Shared<EquipInfo>> equips) { setField(&KProfile::bagData, std::move(equips)); }
    void AddEquip(int32_t equipId, int32_t cnt);

    // The slot's bet, one of a list. The more spins the player holds, the higher the section with its list.
    int32_t Bet() const;
    int32_t BetIndex() const;
    const List<int32_t>& BetList() const;
    int32_t getMaxBet() const;
    void AddBet();  // the next of the list, after the last the first
    bool showSuperBet() const;
    bool checkMaxBet();  // after a spin; true when the bet had to come down
    enum class BetTables { Login, Reconnect, NextIsland };  // when the server sent them
    void setBetSection(const List<int32_t>& spin_section, const List<List<int32_t>>& bet_section,
                       const List<List<int32_t>>& bet_craze_section, BetTables status);
    void enableBetCrazeSection(bool isOpen);  // the higher lists of the bet blast event
    void onActivityEnd(const ActivityIdParam& event);
    void computeMaxBet(int32_t spins, bool forceCompute = false, int32_t outOldBet = 0);
    void adjustBet(int32_t oldBet);
    void cacheBetInfo() const;

    // How many shields a player can hold, and up to where and by how many spins come back
    int32_t SHIELD_CAPACITY = 3;
    int32_t MAX_SPIN_COUNT = 50;
    int32_t RECOVER_SPINS_EACH_TIME = 5;
    int32_t shieldToExtraSpin(int32_t shield) const;  // how many of so many more would be too many
    void updateThreshold(int32_t recoverSpinThreshold);

private:
    template <class T>
    T field(T KProfile::*member) const {
        return _profile ? (*_profile).*member : T();
    }
    template <class T>
    void setField(T KProfile::*member, T value) {
        if (_profile) (*_profile).*member = std::move(value);
    }
    template <class T>
    List<T>* list(List<T> KProfile::*member) const {
        return _profile ? &((*_profile).*member) : nullptr;
    }

    enum class Way { Gain, Use };
    // What every gain and use comes down to: the counter moves, everybody hears of it, and it is recorded.
    bool change(const ItemChangeEventParam& event, Way way, int64_t amount, std::string_view reason,
                bool refreshUI = true);
    static ItemChangeEventParam changeOf(ItemType counter);
    void set(ItemType counter, int64_t value, bool refreshUI = true);
    static void announce(ItemType type);
    void credit(const Shared<Item>& item, std::string_view reason);
    Shared<CardData> albumOf(int32_t cardId) const;

    Shared<KProfile> _profile;

    List<int32_t> SPIN_SECTION{-1, 99, 199, 499, 4'999, 9'999, 24'999, 2'147'483'647};
    List<List<int32_t>> NORMAL_BET_SECTION{{1, 2, 3, 5},
                                           {1, 2, 3, 5, 10, 20},
                                           {1, 2, 3, 5, 10, 20, 40},
                                           {1, 2, 3, 5, 10, 20, 40, 100},
                                           {1, 2, 3, 10, 20, 40, 80, 100},
                                           {1, 2, 3, 10, 20, 40, 100, 200},
                                           {1, 2, 3, 10, 20, 40, 100, 200, 400}};
    List<List<int32_t>> BET_CRAZE_SECTION{{1, 2, 3, 5, 10, 20, 40},
                                          {1, 2, 3, 5, 10, 20, 40, 50, 100},
                                          {1, 2, 3, 5, 10, 20, 40, 50, 100},
                                          {1, 2, 3, 5, 10, 20, 40, 80, 100, 200},
                                          {1, 2, 3, 5, 10, 20, 40, 80, 100, 200},
                                          {1, 2, 3, 10, 20, 40, 100, 200, 400},
                                          {1, 2, 3, 10, 20, 40, 100, 200, 400, 800}};
    bool _crazeBets = false;  // which of the two is in use
    int32_t _spinSectionIndex = 0;
    int32_t _betIndex = 0;
    int32_t spinThreshold = 10;  // a smaller gain of spins never changes the section
};
