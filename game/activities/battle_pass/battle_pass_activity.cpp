/*
 * Keeps a pass's progress on the client: badges, claimed rows, quest amounts and the bank. The
 * config read in onInit gives the track, the rows and the quests, while updateActivityData swaps
 * in each new record and works out what was gained. Without a record the counts read as 0 and the
 * checks on it as false. What the player does is added to the quest amounts inside the record, and
 * these are carried into the next one. The static objects register the class under its type, along
 * with a popup check at login and one on return.
 */
#include "game/activities/battle_pass/battle_pass_activity.h"

#include "game/activities/battle_pass/battle_pass_bank.h"
#include "game/activities/battle_pass/battle_pass_buy_controller.h"
#include "game/activities/battle_pass/battle_pass_entrance_controller.h"
#include "game/activities/battle_pass/battle_pass_introduce_controller.h"
#include "game/analytics/log_manager.h"
#include "game/app/scenes/scene_base.h"
#include "game/core/event_manager.h"
#include "game/data/records/activity_data.h"
#include "game/flow/popup_order.h"
#include "game/ui/when_closed.h"

// Offers one bank per run, and the run waits until its popup has closed. The pointer isn't used
// after the wait, when the event may be gone.
Flow<Then> checkBattlePassSafeBoxReward(CheckRun&) {
    if (const auto* pass = BattlePassActivity::getSafeBoxRewardActivity()) co_await pass->showSafeBoxReward();
    co_return Then::GoOn;
}

// After an attack or a raid all events show their values together.
Flow<Then> checkBattlePassInOtherScene(CheckRun& run) {
    if (run.prevSceneType == SceneType::Attack || run.prevSceneType == SceneType::Raid) co_return Then::GoOn;
    if (auto* pass = BattlePassActivity::getBattlePassActivity(); pass && pass->getChangedValue() > 0) {
        // The callback sets `shown`, so showValueChanged has to call back in every case, or the
        // run would stay at this check.
        const Later<bool> shown;
        pass->showValueChanged([shown] { shown.set(true); });
        co_await shown;
    }
    co_return Then::GoOn;
}

static const ActivityClass<BattlePassActivity> battlePassClass{BattlePassActivity::activityTypeId};
static const PopupCheck bankAtLogin{LoginCheck::BattlePassSafeBoxReward, checkBattlePassSafeBoxReward};
static const PopupCheck badgesOnReturn{ReturnCheck::BattlePassInOtherScene, checkBattlePassInOtherScene};

static int questValue(const Json& progress, const std::string& questKey, const char* key) {
    return as<int>(member(member(progress, questKey), key));
}

// Writes the amount alone and leaves the quest's other keys, such as claimedCount, as they are. A
// missing or malformed map or entry becomes an empty object first.
static void setQuestAmount(Json& progress, const std::string& questKey, int amount) {
    if (!progress.is_object()) progress = Json::object();
    Json& entry = progress[questKey];
    if (!entry.is_object()) entry = Json::object();
    entry["passQuestParam"] = amount;
}

BattlePassActivity* BattlePassActivity::getBattlePassActivity() {
    return ActivityManager::getOpen<BattlePassActivity>(activityTypeId);
}

// Goes through all passes rather than asking getBattlePassActivity, which finds open ones: a bank
// can be paid out only once its pass is no longer open.
BattlePassActivity* BattlePassActivity::getSafeBoxRewardActivity() {
    for (BattlePassActivity* pass : ActivityManager::getAll<BattlePassActivity>())
        if (pass->isMeetVersion() && pass->canCollectBonusSpin()) return pass;
    return nullptr;
}

bool BattlePassActivity::isBattlePassUIExist() {
    return UIManager::Instance().ExistsUI<BattlePassBuyController>();
}

void BattlePassActivity::onInit(const Json& config) {
    ActivityBase::onInit(config);
    track = PassTrack(config);
    freeItemList = as<List<Items>>(member(config, "freeRewards"));
    passItemList = as<List<Items>>(member(config, "passRewards"));
    // Both lanes get one entry per stage of the track, so that a row number fits either: missing
    // rows become empty ones and surplus rows are dropped. With null items removed, readers can
    // dereference what is left.
    for (List<Items>* lane : {&freeItemList, &passItemList}) {
        lane->resize(track.collectCounts.size());
        for (Items& items : *lane) std::erase(items, nullptr);
    }
    // Without this, a second onInit would list the quests twice.
    questList.clear();
    for (const Json& quest : as<List<Json>>(member(config, "passQuests")))
        questList.push_back(BattlePassQuest::parse(quest));
}

void BattlePassActivity::updateActivityData(Shared<ActivityData> data) {
    if (!data) return;
    // The old total and the old quests have to be read before the record is replaced. Going from
    // 40 badges to 55 leaves 40 as the last total and 15 as the changed value.
    lastTotalCollectCount = getTotalCollectCount();
    const Json questsBefore = activityData ? activityData->passQuestInfoMap : Json();
    activityData = std::move(data);
    changedValue = getTotalCollectCount() - lastTotalCollectCount;
    // Compares stages, not badges: a gain that stays within a stage is neither logged nor
    // announced to the red dot.
    if (track.stageOf(lastTotalCollectCount) < getCurStage()) {
        LogManager::Instance().logPassLevelUp(activityId, getCurStage());
        EventManager::Instance().TriggerEvent(EventKeys::RefreshBattlePassRedDot);
    }
    takeQuestProgress(questsBefore);
}

// A new object would otherwise forget where the screens should count up from. An old event of
// another class leaves the count alone.
void BattlePassActivity::takeOver(const ActivityBase& old) {
    ActivityBase::takeOver(old);
    if (const auto* pass = dynamic_cast<const BattlePassActivity*>(&old))
        lastTotalCollectCount = pass->lastTotalCollectCount;
}

int BattlePassActivity::getTotalCollectCount() const {
    return activityData ? std::max(activityData->collectCount, 0) : 0;
}

// The count starts at -1, which means that no record has been taken yet; the current total then
// stands in, so there is no gain to replay.
int BattlePassActivity::getLastTotalCollectCount() const {
    return lastTotalCollectCount < 0 ? getTotalCollectCount() : lastTotalCollectCount;
}

// Rows and the bank

Items BattlePassActivity::getAllRewards() const {
    Items all;
    for (const List<Items>* lane : {&freeItemList, &passItemList})
        for (const Items& items : *lane) all.insert(all.end(), items.begin(), items.end());
    return all;
}

bool BattlePassActivity::isPassActive() const { return activityData && activityData->passActive > 0; }

// Returns a reference into the record, so that markClaimed changes the very list that
// isClaimedReward and the red dot read.
static List<int32_t>& claimedRows(ActivityData& record, bool isPass) {
    return isPass ? record.claimedPassRewardIndexes : record.claimedFreeRewardIndexes;
}

bool BattlePassActivity::isClaimedReward(int row, bool isPass) const {
    return activityData && std::ranges::count(claimedRows(*activityData, isPass), row) > 0;
}

// The red dot counts these entries, so none may stand twice.
void BattlePassActivity::markClaimed(int row, bool isPass) {
    if (activityData && !isClaimedReward(row, isPass)) claimedRows(*activityData, isPass).push_back(row);
}

int BattlePassActivity::getDynamicCardId() const {
    return activityData && !activityData->dynamicCardIds.empty() ? activityData->dynamicCardIds[0] : 0;
}

int BattlePassActivity::getBonusBankSpins() const { return activityData ? activityData->bonusBankSpins : 0; }

// Spins above 0 prove that there is a record, so this test must come before activityData is read.
// passActive has to be exactly 1 here, not just above 0 as in isPassActive.
bool BattlePassActivity::canCollectBonusSpin() const {
    return !isOpen() && getBonusBankSpins() > 0 && activityData->passActive == 1;
}

bool BattlePassActivity::showRedDot() const {
    if (!activityData) return false;
    // Compares the number of claimed rows with the stage: at stage 5 with 4 rows claimed, 4 < 5
    // means that one waits. The pass lane counts for owners only.
    const auto waits = [this](bool isPass) {
        return std::ssize(claimedRows(*activityData, isPass)) < getCurStage();
    };
    return waits(false) || (activityData->passActive == 1 && waits(true));
}

// Quests

int BattlePassActivity::getQuestItemCurrentCount(int questId) const {
    return activityData ? questValue(activityData->passQuestInfoMap, std::to_string(questId), "claimedCount")
                        : 0;
}

int BattlePassActivity::getQuestItemSubTaskValue(int questId) const {
    return activityData
               ? questValue(activityData->passQuestInfoMap, std::to_string(questId), "passQuestParam")
               : 0;
}

std::int64_t BattlePassActivity::getTaskUpdateTime() const {
    return activityData ? activityData->refreshTime : 0;
}

// Each quest of the type gets the whole value: with two such quests at 3 and 7, a value of 2 makes
// them 5 and 9. The sum stops at the limit of its type instead of overflowing.
void BattlePassActivity::updateSubTaskProgress(BattlePassQuestType questType, int32_t value) {
    if (!activityData) return;
    for (const BattlePassQuest& quest : questList)
        if (quest.passQuestType == questType)
            setQuestAmount(activityData->passQuestInfoMap, std::to_string(quest.passQuestId),
                           saturatedSum(getQuestItemSubTaskValue(quest.passQuestId), value));
}

// The amounts counted here win over the server's: cards, for one, are added only when they land.
void BattlePassActivity::takeQuestProgress(const Json& before) {
    // A copy, because the loop writes to the record's own map while it goes through this one.
    const Json told = activityData->passQuestInfoMap;
    if (!told.is_object()) return;
    for (const auto& entry : told.items()) {
        const std::string& quest = entry.key();
        // If 7 were counted here and the new record says 5, it stays 7. The claimed count is left
        // as the server sent it, and a rise in it is what gets logged as a finished quest.
        setQuestAmount(activityData->passQuestInfoMap, quest, questValue(before, quest, "passQuestParam"));
        if (questValue(told, quest, "claimedCount") > questValue(before, quest, "claimedCount"))
            LogManager::Instance().logPassQuest(activityId, quest);
    }
}

// Screens

std::string BattlePassActivity::getLeftTimeInStr() const { return leftDaysText(getLeftTime()); }

Ref<ActivityEntranceBase> BattlePassActivity::createEntrance(bool fromLogin) {
    return ActivityEntranceController::create<BattlePassEntranceController>(*this, fromLogin);
}

void BattlePassActivity::onEntranceClicked() {
    if (checkAppVersion()) openBattlePassMain({}, false);
}

void BattlePassActivity::openBattlePassMain(Callback callback, bool anim) const {
    // The screen is already there, so it isn't opened again; the caller is still called back,
    // since it may be waiting for that.
    if (UIManager::Instance().ExistsUI<BattlePassIntroduceController>()) {
        if (callback) callback();
        return;
    }
    whenClosed(openActivityScreen<BattlePassIntroduceController>(getIntroducePath(), *this, anim),
               std::move(callback));
}

Later<bool> BattlePassActivity::showSafeBoxReward() const {
    return closed(openActivityScreen<BattlePassBonusClaimController>(getViewPath("BonusClaimPop"), *this));
}

// Once the bank has been claimed its spins are 0, so the condition fails and the popup isn't
// offered again.
Flow<> BattlePassActivity::onOver() {
    if (canCollectBonusSpin()) co_await showSafeBoxReward();
}
