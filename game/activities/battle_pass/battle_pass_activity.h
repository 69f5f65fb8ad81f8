#pragma once

#include <vector>

#include "game/activities/activity_manager.h"
#include "game/activities/battle_pass/battle_pass_quest.h"

// A season of quests whose badges open rows of rewards: a free one for all, and one for owners of the pass.
// Badges beyond the last row fill a bank of spins, which owners get after the end.
class BattlePassActivity : public ActivityBase {
public:
    static constexpr int activityTypeId = 23;

    static BattlePassActivity* getBattlePassActivity();     // none while no pass is open
    static BattlePassActivity* getSafeBoxRewardActivity();  // one whose bank can be paid out
    static bool isBattlePassUIExist();                      // the popup that sells it

    // Badges and stages
    const PassTrack& getTrack() const { return track; }
    int getMaxStage() const { return track.maxStage(); }
    int getTotalCollectCount() const;
    int getCurStage() const { return track.stageOf(getTotalCollectCount()); }
    int getLastTotalCollectCount() const;  // before the latest record: the screens count up from it

    // Rows and the bank
    const List<Items>& getFreeItems() const { return freeItemList; }
    const List<Items>& getPassItems() const { return passItemList; }  // as many
    bool finishStage(int row) const { return row < getCurStage(); }
    bool isShowCurStage(int row) const { return row == getCurStage(); }
    bool isPassActive() const;
    bool isClaimedReward(int row, bool isPass) const;
    void markClaimed(int row, bool isPass);
    int getDynamicCardId() const;  // 0 until it is fixed
    int getBonusBankSpins() const;
    bool canCollectBonusSpin() const;

    // Quests. Amounts are added up here as well, for the list; only the server completes a quest.
    const std::vector<BattlePassQuest>& getBattlePassQuest() const { return questList; }
    int getQuestItemCurrentCount(int questId) const;
    int getQuestItemSubTaskValue(int questId) const;
    std::int64_t getTaskUpdateTime() const;
    void updateCostSpinTask(int32_t bet) { updateSubTaskProgress(BattlePassQuestType::COST_SPINS, bet); }
    void updateBuildNumTask(int32_t count) { updateSubTaskProgress(BattlePassQuestType::BUILD, count); }
    virtual void updateCardGetTask(int32_t cardNum) {
        updateSubTaskProgress(BattlePassQuestType::GET_CARDS, cardNum);
    }
    void updateFeedPetTask(int32_t count) {
        updateSubTaskProgress(BattlePassQuestType::ACTIVATION_PET_SKILL, count);
    }

    // Screens. Each calls back once: when it is gone, or when it can't open.
    void openBattlePassMain(Callback callback, bool anim) const;  // `anim`: it replays the latest gain
    Later<bool> showSafeBoxReward() const;  // pays out the bank; set when its popup has closed
    Flow<> onOver() override;

    void onInit(const Json& config) override;
    void updateActivityData(Shared<ActivityData> data) override;
    void takeOver(const ActivityBase& old) override;
    std::string getLeftTimeInStr() const override;
    Ref<ActivityEntranceBase> createEntrance(bool fromLogin) override;
    bool inRight() const override { return false; }
    bool showRedDot() const override;
    void onEntranceClicked() override;

    Items getAllRewards() const override;  // the free ones first

private:
    void updateSubTaskProgress(BattlePassQuestType questType, int32_t value);
    void takeQuestProgress(const Json& before);

    PassTrack track;
    List<Items> freeItemList, passItemList;
    std::vector<BattlePassQuest> questList;
    int lastTotalCollectCount = -1;
};
