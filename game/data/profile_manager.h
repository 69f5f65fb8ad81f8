#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "game/core/singleton.h"

enum class ItemType : std::int32_t;
struct CardsForChestInfo;
struct EquipInfo;
struct Item;
struct KPlayer;
struct KProfile;
struct SeasonCardData;

// Holds the player's profile and is the only writer of what the player owns. Every change is announced as
// "ItemChanged" and, with a reason, recorded. An operation that refuses answers false and changes nothing.
class KProfileManager : public Singleton<KProfileManager> {
public:
    using Callback = std::function<void()>;

    // None before the first login; what is counted reads as 0 then.
    const std::shared_ptr<KProfile>& Profile() const { return _profile; }
    void SetProfile(std::shared_ptr<KProfile> profile) { _profile = std::move(profile); }
    void SetProfile(std::shared_ptr<KProfile> profile, int recoverSpinThreshold,
                    std::shared_ptr<SeasonCardData> currentSeasonalCardData);  // a full login
    std::string UserId() const;  // "null" without a profile
    std::shared_ptr<KPlayer> getSelfInfo() const;

    std::int64_t Coins() const;
    std::int32_t Gems() const;
    std::int32_t Tokens() const;
    std::int32_t Tokens2() const;
    std::int32_t Stars() const;
    std::int32_t Spins() const;
    std::int32_t Shields() const;
    std::int64_t SpinsRecoverTime() const;
    std::int32_t IapCount() const;
    std::int32_t SaveTheDogEnergy() const;
    std::int32_t SaveTheDogLevel() const;

    std::int32_t IslandId() const;
    void SetIslandId(std::int32_t id);
    bool ReachedMaxIsland() const;
    void SetReachedMaxIsland(std::int32_t reached);
    std::int32_t MergeSeqId() const;
    void SetMergeSeqId(std::int32_t id);
    std::int32_t AttackWeapon() const;
    void SetAttackWeapon(std::int32_t equipId);
    std::int32_t RaidWeapon() const;
    void SetRaidWeapon(std::int32_t equipId);

    // Gains and uses. A gain below 0 is refused, a use of more than there is likewise.
    bool AddCoins(std::int64_t delta, std::string_view reason);
    bool CostCoins(std::int64_t num, std::string_view reason);
    bool AddGems(std::int32_t delta, std::string_view reason);
    bool CostGems(std::int32_t num, std::string_view reason);
    bool AddTokens(std::int32_t delta, std::string_view reason);
    bool CostTokens(std::int32_t num, std::string_view reason);
    bool AddTokens2(std::int32_t delta, std::string_view reason);
    bool CostTokens2(std::int32_t num, std::string_view reason);
    bool AddStars(std::int32_t delta, bool refreshUI = true);  // may be below 0
    bool AddSpins(std::int32_t delta, bool anim = false, Callback onAnimFinish = {}, std::string_view reason = {});
    bool CostSpins(std::int32_t delta, std::string_view reason);
    bool AddShields(std::int32_t delta, bool anim = false, std::string_view reason = {});
    bool CostShields(std::int32_t delta, std::string_view reason = {});  // those held are not tested
    bool AddSaveTheDogEnergy(std::int32_t delta, std::string_view reason);
    bool CostSaveTheDogEnergy(std::int32_t num, std::string_view reason);

    // The server's totals
    void SetCoins(std::int64_t coins);
    void SetGems(std::int32_t gems);
    void SetStars(std::int32_t stars, bool refreshUI = true);
    void SetSaveTheDogEnergy(std::int32_t energy);
    void SetSaveTheDogLevel(std::int32_t level);
    void checkCoins(std::int64_t coins);  // corrects and reports a difference
    void checkGems(std::int32_t gems);
    bool RefreshSpins(std::int32_t spins, bool ignoreFlag = false);
    bool RefreshRecoverTime(std::int64_t timeRecover);
    void updateIapTotal(std::int32_t iapTotal);
    void updateIapCount(std::int32_t iapCount);

    // Cards, of the season's collection or the regular one by their id
    std::int32_t GetCardCount(std::int32_t cardId) const;
    bool HasCard(std::int32_t cardId) const;
    void AddCard(std::int32_t cardId, std::int32_t cnt, std::string_view reason = {});
    void CostCard(std::int32_t cardId, std::int32_t cnt);
    void UpdateCard(std::int32_t cardId, std::int32_t cnt);
    std::shared_ptr<CardsForChestInfo> getCardForChestInfo(std::int32_t boxId) const;
    void updateCardsForChestInfo(std::int32_t boxId, std::shared_ptr<CardsForChestInfo> info);

    void AddEquip(std::int32_t equipId, std::int32_t cnt);

    // The slot's bet: one of a list that grows with the spins held
    std::int32_t Bet() const;
    std::int32_t BetIndex() const;
    const std::vector<std::int32_t>& BetList() const;
    std::int32_t getMaxBet() const;
    void AddBet();  // the next of the list, after the last the first
    bool showSuperBet() const;
    bool checkMaxBet();  // after a spin; true when the bet had to come down

    // The most that a player holds, and how spins come back
    std::int32_t SHIELD_CAPACITY = 3;
    std::int32_t MAX_SPIN_COUNT = 50;
    std::int32_t RECOVER_SPINS_EACH_TIME = 5;
    std::int32_t shieldToExtraSpin(std::int32_t shield) const;  // how many of them would go beyond the cap
    void updateThreshold(std::int32_t recoverSpinThreshold);

private:
    std::shared_ptr<KProfile> _profile;
};
