/*
 * Holds the stages, products and free items read from the config, and answers questions about them
 * by joining them with the player's activity data. While there is no such data, index and progress
 * read as zero and there is no current stage, so the bet list is empty too. The chosen bet lives
 * in memory with a copy in local storage, which a new login reads back. Pictures and prefabs of
 * the event are looked up by its activity name.
 */
#include "game/activities/questslot/quest_activity.h"

#include <algorithm>

#include "game/activities/questslot/popups/quest_info_screens.h"
#include "game/app/game_manager.h"
#include "game/content/atlas_loader.h"
#include "game/content/res_manager.h"
#include "game/core/saturate.h"
#include "game/core/server_clock.h"
#include "game/data/local_storage.h"
#include "game/data/records/activity_data.h"
#include "game/data/records/activity_type.h"
#include "game/slot/reels/slot_records.h"

static const ActivityClass<ZezizoQuestActivity> questClass{ActivityType::ZezizoQuest};
static constexpr std::string_view questBetKey = "ZezizoBet";

void QuestItem::keys(Keys& key) {
    key("index", index)("questType", questType)("questParam", questParam);
    key("betList", betList)("reward", rewardList);
}

bool QuestItem::holds(ItemType type) const {
    // Null rewards are skipped, so a list may contain them.
    return std::ranges::any_of(rewardList, [=](const auto& item) { return item && item->itemType == type; });
}

void ZezizoQuestActivity::onInit(const Json& config) {
    ActivityBase::onInit(config);
    Keys key{Source(config)};
    key("quests", questItemList)("freeItems", freeItems)("raidProtectDuration", raidProtectDuration);
    readStore(key, "questStore", products);
    // Other methods use the stages without a null check, so null entries go here. Stage indices
    // count what remains.
    std::erase(questItemList, nullptr);
}

void ZezizoQuestActivity::handleReLogin() {
    const int64_t stored = as<int64_t>(Json(LocalStorage::GetString(questBetKey)));
    // The stored bet isn't compared with the current stage's list here; the panel's refreshBet
    // replaces one that doesn't fit.
    if (stored > 0) setCurrentBet(stored);
}

void ZezizoQuestActivity::onEntranceClicked() {
    if (!checkAppVersion() || !isOpen()) return;
    // The first accepted click shows the introduction and later ones enter the scene. A click
    // turned away above doesn't use up the introduction.
    if (std::exchange(hasPopIntroduce, true)) GameManager::Instance().SwitchToZezizo();
    else ZezizoIntroduceController::createAndPopup(*this);
}

int ZezizoQuestActivity::getQuestIndex() const {
    return activityData ? std::max(activityData->questIndex, 0) : 0;
}

Shared<QuestItem> ZezizoQuestActivity::getCurrentQuestItem() const {
    if (!activityData || questItemList.empty()) return nullptr;
    // With ten stages, index 9 is the last that may be looked up directly; index 10 means all done
    // and gives the last stage again.
    return isAllDone() ? questItemList.back() : questItemList[getQuestIndex()];
}

int64_t ZezizoQuestActivity::getProgress() const {
    return activityData ? std::max<int64_t>(activityData->questParam, 0) : 0;
}

int ZezizoQuestActivity::getGiftBoxId(int questIndex) {
    constexpr int giftBoxIdList[] = {1, 4, 5, 2, 6, 7, 3, 8, 9, 10};
    // Index 2 gives box 5; an index outside the table, such as -1 or 10, gives box 1.
    return questIndex >= 0 && questIndex < std::ssize(giftBoxIdList) ? giftBoxIdList[questIndex] : 1;
}

Ref<Sprite> ZezizoQuestActivity::getGiftBoxSprite(int questIndex) {
    const Ref<Atlas> common = AtlasLoader::Instance().GetAtlas(AtlasLoader::AtlasName::Common);
    return common ? common->sprite("reward_icon_giftbox" + std::to_string(getGiftBoxId(questIndex)))
                  : nullptr;
}

List<int64_t> ZezizoQuestActivity::getBetList() const {
    const auto stage = getCurrentQuestItem();
    return stage ? stage->betList : nullptr;
}

int64_t ZezizoQuestActivity::getCurrentBet() {
    // Zero means that no bet has been chosen. The first bet is then taken in memory without being
    // stored; with no bets the zero stays and the next call tries again.
    if (const auto bets = getBetList(); _bet == 0 && !bets.empty()) _bet = bets.front();
    return _bet;
}

void ZezizoQuestActivity::setCurrentBet(int64_t bet) {
    _bet = bet;
    LocalStorage::SetString(questBetKey, std::to_string(bet));
}

int64_t ZezizoQuestActivity::getRaidProtectTime() const {
    if (!activityData) return 0;
    // Times are in milliseconds: a spin at 100000 with a duration of 30000 ends at 130000, and at
    // 110500 there are 19500 left, returned as 19. After the end the result is 0.
    const int64_t end = saturatedSum(activityData->lastSpinTime, raidProtectDuration);
    return std::max<int64_t>(saturatedDifference(end, ServerClock::now()), 0) / 1000;
}

std::string ZezizoQuestActivity::getInstanceId() const {
    return std::to_string(activityData && activityData->guid >= 1 ? activityData->guid : activityId);
}

std::string ZezizoQuestActivity::getQuestsName() const {
    return activityData ? activityData->questsName : "";
}

Ref<Template> ZezizoQuestActivity::getView(std::string_view name) const {
    return ResManager::Instance().LoadActivityPrefab(activityName, name);
}

Ref<Template> ZezizoQuestActivity::getIconAnim(int symbolId) const {
    if (symbolId == KSymbolId::SYMBOL_ID_SKERRIN_QUEST_SKERRIN) return getView("ZezizoIconSkerrinAnim");
    return symbolId == KSymbolId::SYMBOL_ID_SKERRIN_QUEST_BONUS ? getView("ZezizoIconWheelAnim") : nullptr;
}

Ref<Sprite> ZezizoQuestActivity::getSymbolSprite(std::string_view name) const {
    const Ref<Atlas> atlas =
        ResManager::Instance().LoadActivitySpriteAtlas(activityName, "activitySlotAtlas");
    return atlas ? atlas->sprite(name) : nullptr;
}

Ref<Sprite> ZezizoQuestActivity::getOwnSprite(std::string_view suffix) const {
    return getSpriteByName(activityName + "_" + std::string(suffix));
}

Items ZezizoQuestActivity::getAllRewards() const {
    Items all = freeItems;
    // Rewards are appended as they are, so the same item from two stages appears twice.
    for (const auto& stage : questItemList)
        all.insert(all.end(), stage->rewardList.begin(), stage->rewardList.end());
    return all;
}
