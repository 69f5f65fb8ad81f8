/*
 * Holds the state and rules of a voyage apart from its requests: it reads the configuration, opens
 * the way in and tells where the run stands. Two positions exist side by side: the record has the
 * server's stage, while showStage and openStage follow the screen and are saved on the phone.
 * Distances to a safe stage go by showStage; finish and death go by the record and currentReward.
 * onInit must have run before costsGems() can tell the two kinds apart.
 */
#include "game/activities/voyage/voyage_treasure_activity.h"

#include <algorithm>

#include "engine/base/log.h"
#include "game/activities/activity_manager.h"
#include "game/activities/voyage/voyage_popups.h"
#include "game/app/game_manager.h"
#include "game/content/atlas_loader.h"
#include "game/content/res_manager.h"
#include "game/data/local_storage.h"
#include "game/data/profile_manager.h"
#include "game/data/records/activity_data.h"
#include "game/data/records/activity_type.h"
#include "game/store/store_manager.h"

static const ActivityClass<VoyageTreasureActivity> voyageClass{ActivityType::VoyageTreasure,
                                                               ActivityType::VOT_GEM};

void VoyageTreasureActivity::onInit(const Json& config) {
    ActivityBase::onInit(config);
    // Keeps the configured type in _voySubType and shows VoyageTreasure to everyone else.
    // costsGems() depends on this, so it has to come before the check further down.
    _voySubType = std::exchange(activityType, ActivityType::VoyageTreasure);
    stageLength = as<int>(member(config, "stageLength"));
    specialStages = as<List<std::int32_t>>(member(config, "specialStages"));
    specialItems = as<Items>(member(config, "specialItems"));

    // Emptied first, so that a second onInit doesn't list the rewards twice.
    bundledRewards.clear();
    for (const auto& [key, type] :
         {std::pair{"boxIds", ItemType::Box}, {"activityItemIds", ItemType::ItemToActivity}})
        for (std::int32_t id : as<List<std::int32_t>>(member(config, key)))
            bundledRewards.push_back(std::make_shared<Item>(type, 1, id));
    // A coin voyage ends here, and its gem products and final reward items stay as they were.
    if (!costsGems()) return;

    Keys key{Source(config)};
    readStore(key, "votGemsStore", votGemsProducts);
    StoreManager::Instance().setVotGemProducts(votGemsProducts);
    finalRewardItems = as<Items>(member(config, "finalRewardItems"));
}

// The way in

Shared<VoyageTreasureActivity> VoyageTreasureActivity::getVoyageTreasureActivity() {
    VoyageTreasureActivity* voyage = ActivityManager::Instance().getVoyageTreasureActivity();
    // shared_from_this() needs a voyage that a shared pointer already owns; otherwise it throws.
    return voyage ? voyage->shared_from_this() : nullptr;
}

// With itemEnter the remembered voyage is reset before the lookup, and a voyage that didn't come
// from an item is refused. On false the scene hasn't been switched.
bool VoyageTreasureActivity::enterVoygeTreasure(bool itemEnter) {
    if (itemEnter) ActivityManager::Instance().resetNormalVoyage();
    const auto voyage = getVoyageTreasureActivity();
    if (!voyage || (itemEnter && !voyage->isItemToActivity())) return false;
    GameManager::Instance().SwitchToVoyage();
    return true;
}

void VoyageTreasureActivity::onEntranceClicked() {
    if (!checkAppVersion() || getLeftTime() <= 0) return;
    // The manager may remember a voyage that has ended since.
    if (getVoyageTreasureActivity().get() != this) ActivityManager::Instance().resetNormalVoyage();
    if (hasSetOut()) enterVoygeTreasure(false);
    else showIntroduce();
}

void VoyageTreasureActivity::showIntroduce(std::function<void(bool)> callback) {
    VoyageIntroduceController::createAndPopup(getInfoPath(), shared_from_this(), std::move(callback));
}

// The route

bool VoyageTreasureActivity::costsGems() const { return _voySubType != ActivityType::VoyageTreasure; }

bool VoyageTreasureActivity::isSpecialStage(int stage) const {
    return std::ranges::count(specialStages, stage) > 0;
}

// Gives the index of the first listed stage at or after showStage, or the list's size when there
// is none. With stages 5, 10, 15 and showStage 7 it is 1. It is the nearest one as long as the
// list ascends.
std::size_t VoyageTreasureActivity::nextSafeStage() const {
    return std::ranges::find_if(specialStages, [this](int stage) { return stage >= showStage; }) -
           specialStages.begin();
}

int VoyageTreasureActivity::getSafeStageLeftCount() const {
    const std::size_t next = nextSafeStage();
    // With the next safe stage at 10 and showStage 7 this is 3. A 0 can mean two things: the
    // player stands on a safe stage, or no more follow.
    return next < specialStages.size() ? specialStages[next] - showStage : 0;
}

Shared<Item> VoyageTreasureActivity::getSpecialStageItem() const {
    const std::size_t next = nextSafeStage();
    // The two lists are matched by index; the smaller size guards against a stage without an item.
    return next < std::min(specialStages.size(), specialItems.size()) ? specialItems[next] : nullptr;
}

// Where the run stands

ActivityData& VoyageTreasureActivity::record() const {
    // Without activityData each call wipes the blank record, so whatever was written to it is
    // lost, and a reference from an earlier call sees the wipe.
    static ActivityData blank;
    return activityData ? *activityData : blank = ActivityData();
}

int VoyageTreasureActivity::getStage() const {
    // Keeps the stage usable as an index: with a length of 20, a finished run at 20 gives 19. A
    // length of 0 gives 0, because the lower bound is applied last.
    return std::max(0, std::min(record().stage, stageLength - 1));
}
bool VoyageTreasureActivity::hasSetOut() const { return record().stage != 0; }
bool VoyageTreasureActivity::isFinish() const { return record().stage >= stageLength; }

bool VoyageTreasureActivity::isDead() const {
    // currentReward is known once a draw has succeeded in this session. Before that, as after a
    // new start, the record's lastItemIndex decides.
    return currentReward ? currentReward->itemType == ItemType::None : record().lastItemIndex != -1;
}

Shared<Item> VoyageTreasureActivity::getCandidate(int cup) const {
    const Items& items = record().items;
    return cup >= 0 && cup < std::ssize(items) ? items[cup] : nullptr;
}

const Items& VoyageTreasureActivity::getRewardItems() const { return record().rewardItems; }

std::int64_t VoyageTreasureActivity::getRevivePrice() const {
    return costsGems() ? record().reviveGems : record().reviveCoins;
}

std::int64_t VoyageTreasureActivity::getHoldings() const {
    return costsGems() ? KProfileManager::Instance().Gems() : KProfileManager::Instance().Coins();
}

bool VoyageTreasureActivity::getReviveByAd() const { return record().reviveByAd == 1; }
int VoyageTreasureActivity::getStopList() const { return record().stopListIndex; }
std::int64_t VoyageTreasureActivity::getGuid() const { return record().guid; }

void VoyageTreasureActivity::clearCurrentVoyageTreasure(bool clearRes) {
    ActivityManager::Instance().clearVoyageActivity();
    if (!clearRes) return;
    // The resources go by activityName, which several voyages can share, so one that is still open
    // keeps them loaded. The loop makes no exception for this voyage.
    for (const VoyageTreasureActivity* other : ActivityManager::getAll<VoyageTreasureActivity>())
        if (other->isOpen() && other->activityName == activityName) return logInfo("another vot is running.");
    ResManager::Instance().unloadVotRes(activityName);
    AtlasLoader::Instance().removeActivityAtlas(activityName);
}

// What the screen shows

std::string VoyageTreasureActivity::cacheKey(std::string_view name) const {
    // For example "VoyageOpenStage_12" for activity 12. The id keeps voyages from overwriting each
    // other's progress.
    return fmt::format("Voyage{}_{}", name, activityId);
}

void VoyageTreasureActivity::setShowStage(int stage) {
    LocalStorage::SetInt(cacheKey("ShowStage"), showStage = stage);
}

void VoyageTreasureActivity::setOpenStage(int cup) {
    // The parameter is the cup, but the stage saved is showStage, so setShowStage has to come
    // first.
    LocalStorage::SetInt(cacheKey("OpenStage"), openStage = showStage);
    LocalStorage::SetInt(cacheKey("OpenViewIndex"), cup);
}

int VoyageTreasureActivity::getCacheOpenStage() const { return LocalStorage::GetInt(cacheKey("OpenStage")); }

int VoyageTreasureActivity::getCacheViewIndex() const {
    const int cup = LocalStorage::GetInt(cacheKey("OpenViewIndex"));
    // Anything outside 0 to 3 falls back to cup 0, so a stored 4 gives 0.
    return cup >= 0 && cup <= 3 ? cup : 0;
}

void VoyageTreasureActivity::clearLocalCache() const {
    // These names must match those that the setters save. The members showStage and openStage keep
    // their values.
    for (const char* name : {"ShowStage", "OpenStage", "OpenViewIndex"})
        LocalStorage::DeleteKey(cacheKey(name));
}
