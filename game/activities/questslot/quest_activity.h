#pragma once

#include "game/activities/activity_base.h"
#include "game/data/records/product.h"

// One stage of the quest: a mission, the bets that may be played in it, and what its gift box holds.
struct QuestItem : Record<QuestItem> {
    enum Mission : int32_t { Spins, CoinsWon, CoinsBet };

    int32_t index = 0;
    Mission questType = Spins;
    int64_t questParam = 0;  // the target
    List<int64_t> betList;   // the lowest first
    Items rewardList;

    void keys(Keys& key);
    bool holds(ItemType type) const;
};

// The captain's own slot machine, played with coins through a row of missions. The server counts the progress.
class ZezizoQuestActivity : public ActivityBase {
public:
    void onInit(const Json& config) override;
    void handleReLogin() override;
    void onEntranceClicked() override;
    bool showRedDot() const override { return true; }

    // The stages. Past the last one, that stays in use.
    const List<Shared<QuestItem>>& getQuestItemList() const { return questItemList; }
    int getQuestIndex() const;
    Shared<QuestItem> getCurrentQuestItem() const;  // none until the event is joined
    bool isAllDone() const { return getQuestIndex() >= std::ssize(questItemList); }
    int64_t getProgress() const;
    static int getGiftBoxId(int questIndex);
    static Ref<Sprite> getGiftBoxSprite(int questIndex);

    List<int64_t> getBetList() const;
    int64_t getCurrentBet();  // the lowest, until the player chooses
    void setCurrentBet(int64_t bet);

    const Items& getStarUpItems() const { return freeItems; }
    const List<Shared<Product>>& getProducts() const { return products; }
    int64_t getRaidProtectTime() const;  // whole seconds left
    std::string getInstanceId() const;   // as the event log names it
    std::string getQuestsName() const;

    std::string getPayTablePrefab() const { return getViewPath("PayTablePopup"); }
    std::string getBigWinPrefab() const { return getViewPath("BigWinTip"); }
    std::string getRewardListPrefab() const { return getViewPath("ZezizoRewardListPop"); }
    Ref<Template> getView(std::string_view name) const;
    Ref<Template> getIconAnim(int symbolId) const;  // of the two symbols that move
    Ref<Sprite> getSymbolSprite(std::string_view name) const;
    Ref<Sprite> getOwnSprite(std::string_view suffix) const;  // named after the event: "golden_card"

protected:
    Items getAllRewards() const override;

private:
    List<Shared<QuestItem>> questItemList;
    List<Shared<Product>> products;
    Items freeItems;
    int32_t raidProtectDuration = 0;  // ms
    int64_t _bet = 0;
    bool hasPopIntroduce = false;
};
