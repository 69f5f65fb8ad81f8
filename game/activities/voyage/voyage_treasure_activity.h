#pragma once

#include <memory>

#include "engine/motion/flow.h"
#include "game/activities/activity_base.h"
#include "game/data/on_the_way.h"

struct Product;
struct Reward;

// A voyage from stage to stage, with a prize or the clown at each. A revive costs coins on one kind of voyage,
// gems or an ad on the other; both report the type of the first. The one that is played outlasts a relogin.
class VoyageTreasureActivity : public ActivityBase,
                               public std::enable_shared_from_this<VoyageTreasureActivity> {
public:
    enum class QuitType { GiveUp = 1, Finish, Death, ForceGiveUp };

    static Shared<VoyageTreasureActivity> getVoyageTreasureActivity();
    // True when the player is on the way there: "VoyageOver" tells of their return.
    static bool enterVoygeTreasure(bool itemEnter);
    void onEntranceClicked() override;
    void showIntroduce(std::function<void(bool closed)> callback = {});

    // The route
    int getVotSubType() const { return _voySubType; }
    bool costsGems() const;
    int getStageLength() const { return stageLength; }
    bool isSpecialStage(int stage) const;
    int getSafeStageLeftCount() const;  // these two: of the next safe stage from the one that shows
    Shared<Item> getSpecialStageItem() const;
    const Items& getFinalRewardItems() const { return finalRewardItems; }
    const List<Shared<Product>>& getVotGemProductList() const { return votGemsProducts; }

    // Where the run stands. The server draws before the player picks, so it is a stage ahead of the cups.
    int getStage() const;
    bool hasSetOut() const;
    bool isFinish() const;
    bool isDead() const;
    Shared<Item> getCandidate(int cup) const;  // none for a cup that stays empty
    const Items& getRewardItems() const;
    const Shared<Item>& getCurrentReward() const { return currentReward; }
    int getNetErrorCode() const { return netErrorCode; }
    std::int64_t getRevivePrice() const;
    std::int64_t getHoldings() const;  // of what that is paid in
    bool getReviveByAd() const;
    int getStopList() const;
    std::int64_t getGuid() const;

    // Each ends with the server's answer: after a time-out the player's OK sends it again.
    Flow<> openDiceCup();
    Flow<> revive(bool reviveByAd);
    Flow<> quitActivity(QuitType type);
    const Items& getFinalRewards() const { return finalRewards; }
    void handOverLoot() { lootOnTheWay.reset(); }
    const List<Shared<Reward>>& getCardPackRewards() const { return cardPackRewards; }
    void clearCurrentVoyageTreasure(bool clearRes);

    // What the screen shows, kept on the phone for a new start
    void setShowStage(int stage);
    void setOpenStage(int cup);
    int getCacheOpenStage() const;
    int getCacheViewIndex() const;
    void clearLocalCache() const;

    std::string getUIPrefabPath() const { return getViewPath("VoyageUI"); }
    std::string getArchivePopPath() const { return getViewPath("VoyageTreasureArchivePopup"); }
    std::string getConfirmPop2Path() const { return getViewPath("VoyageTreasureConfirmPopup"); }
    std::string getConfirmPopPath() const { return getViewPath("VoyageTreasureConfirm2Popup"); }
    std::string getFinalPopPath() const { return getViewPath("VoyageTreasureFinalPopup"); }
    std::string getRevivePath() const { return getViewPath("VoyageTreasureRevivePopup"); }
    std::string getInfoPath() const { return getViewPath("VoyageTreasureInfoPopup"); }

    void onInit(const Json& config) override;
    void onJoinActivity() override { clearLocalCache(); }
    bool isLoading() const override { return !grantedByItem && ActivityBase::isLoading(); }
    bool showRedDot() const override { return true; }

protected:
    Items getAllRewards() const override { return bundledRewards; }

private:
    struct Draw;

    ActivityData& record() const;  // a blank one until it is joined
    std::size_t nextSafeStage() const;
    std::string cacheKey(std::string_view name) const;
    Flow<Draw> askForDraw();
    Flow<Draw> askForRevive(bool reviveByAd);
    void take(const Draw& draw);
    template <class Reply, class Ask>
    Flow<int> quit(Ask ask, QuitType type);

    int _voySubType = 0;
    int stageLength = 0;
    List<std::int32_t> specialStages;
    Items specialItems;
    Items finalRewardItems;
    Items bundledRewards;
    List<Shared<Product>> votGemsProducts;

    Shared<Item> currentReward;
    int netErrorCode = 0;
    int showStage = 0;
    int openStage = 0;
    Items finalRewards;
    std::shared_ptr<OnTheWay> lootOnTheWay;  // until its popup, at home
    List<Shared<Reward>> cardPackRewards;
};
