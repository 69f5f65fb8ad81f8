/*
 * Holds the rules, prizes and content of the rescue activity. onInit reads the costs and stage
 * prizes from the config, and the reward getters answer from that list. What the player has
 * already been shown and how often a level was failed is kept in LocalStorage under built keys.
 * Levels, prefabs and pictures are loaded by the activity's name, with prefabs for map items taken
 * first from the scene controller when one is set.
 */
#include "game/activities/save_dog/save_the_dog_activity.h"

#include "engine/widgets/animator.h"
#include "game/activities/save_dog/save_the_dog_entrance_controller.h"
#include "game/activities/save_dog/save_the_dog_scene_controller.h"
#include "game/app/game_manager.h"
#include "game/content/atlas_loader.h"
#include "game/content/res_manager.h"
#include "game/data/local_storage.h"
#include "game/data/profile_manager.h"
#include "game/data/records/activity_data.h"
#include "game/data/records/activity_type.h"
#include "game/data/records/collect_item.h"

// A static object, so the class is registered for its type during static initialization, before
// main runs.
static const ActivityClass<SaveTheDogActivity> saveTheDogClass{ActivityType::SAVE_THE_DOG};

TableLevel TableLevel::parse(const Json& node) {
    // A row is an array and not an object: the whole number comes first, then the decimal one.
    return {as<int>(element(node, 0)), as<float>(element(node, 1))};
}

std::optional<SaveTheDogActivity::StageReward> SaveTheDogActivity::StageReward::parse(const Json& node) {
    // An entry that is not an object gives an empty result, which updateStageRewards skips.
    if (!node.is_object()) return {};
    StageReward stage{as<int>(member(node, "levelId")), as<int>(member(node, "isBig")),
                      as<Items>(member(node, "reward"))};
    // Removes items that came out null, so the reward getters do not hand them on.
    std::erase(stage.reward, nullptr);
    return stage;
}

void SaveTheDogActivity::onInit(const Json& config) {
    ActivityBase::onInit(config);
    readCountingRules(config);
    hintGems = as<int>(member(config, "hintGems"));
    skipGems = as<int>(member(config, "skipGems"));
    // updateStageRewards leaves the list alone when it gets nothing, so without this a config with
    // no stages would keep the prizes of the one before.
    stageRewards.clear();
    updateStageRewards(as<List<Json>>(member(config, "stageRewards")));
}

void SaveTheDogActivity::takeOver(const ActivityBase& old) {
    CountingActivity::takeOver(old);
    // The cast gives null for an activity of another class, and then there are no purchases to
    // carry over.
    if (const auto* before = dynamic_cast<const SaveTheDogActivity*>(&old))
        unansweredPurchases = before->unansweredPurchases;
}

Ref<ActivityEntranceBase> SaveTheDogActivity::createEntrance(bool fromLogin) {
    return ActivityEntranceController::create<SaveTheDogEntranceController>(*this, fromLogin);
}

void SaveTheDogActivity::onEntranceClicked() {
    if (checkAppVersion() && isOpen()) GameManager::Instance().SwitchToSaveTheDog();
}

// The bar

Shared<CollectItem> SaveTheDogActivity::getCurrentSectionItem() const {
    return isOpen() ? sectionAt(activityData->collectRewardIndex) : nullptr;
}

// The activity's id is part of these two keys, so each activity keeps its own values. The failure
// key below has only the level number, so activities using it would share the count.
static std::string shownCountKey(int activityId) { return fmt::format("{}_count", activityId); }
static std::string shownIndexKey(int activityId) { return fmt::format("{}_index", activityId); }
static std::string failCountKey(int level) { return fmt::format("level_fail_{}", level); }

int SaveTheDogActivity::getLastRewardCount() const { return LocalStorage::GetInt(shownCountKey(activityId)); }
void SaveTheDogActivity::setLastRewardCount(int count) {
    LocalStorage::SetInt(shownCountKey(activityId), count);
}
int SaveTheDogActivity::getLastRewardIndex() const { return LocalStorage::GetInt(shownIndexKey(activityId)); }
void SaveTheDogActivity::setLastRewardIndex(int index) {
    LocalStorage::SetInt(shownIndexKey(activityId), index);
}

void SaveTheDogActivity::clearProgress() {
    // Forgets only what the bar has shown; the failure counts stay.
    LocalStorage::DeleteKey(shownIndexKey(activityId));
    LocalStorage::DeleteKey(shownCountKey(activityId));
}

// The path and its prizes

void SaveTheDogActivity::updateStageRewards(const List<Json>& rewards) {
    // An empty list means no change, not no prizes.
    if (rewards.empty()) return;
    stageRewards.clear();
    for (const Json& node : rewards) {
        const std::optional<StageReward> stage = StageReward::parse(node);
        if (!stage) continue;
        // Each levelId is kept once. A later entry for the same level replaces the earlier one but
        // stays at its place in the list.
        const auto known = std::ranges::find(stageRewards, stage->levelId, &StageReward::levelId);
        if (known == stageRewards.end()) stageRewards.push_back(*stage);
        else *known = *stage;
    }
}

Shared<Item> SaveTheDogActivity::getLevelReward(int level) const {
    const auto stage = std::ranges::find(stageRewards, level, &StageReward::levelId);
    if (stage == stageRewards.end()) return nullptr;
    // A small stage gives only its first item, even if the config lists more, or null if it has
    // none. A big one wraps all its items in a gift box.
    if (stage->isBig != 1) return stage->reward.empty() ? nullptr : stage->reward.front();
    const auto box = std::make_shared<Item>(ItemType::GiftBox, 1, 1);
    box->items = stage->reward;
    return box;
}

Items SaveTheDogActivity::getBigReward() const {
    const int done = KProfileManager::Instance().SaveTheDogLevel();
    // Takes the first match in config order, not the lowest level. With level 12 done and big
    // stages at 10, 20 and 30 in that order, it finds 20.
    const auto stage = std::ranges::find_if(
        stageRewards, [=](const StageReward& stage) { return stage.isBig == 1 && stage.levelId > done; });
    return stage == stageRewards.end() ? nullptr : stage->reward;
}

Items SaveTheDogActivity::getAllRewards() const {
    Items all = CountingActivity::getAllRewards();
    // Counts every stage, including those already passed, and adds the plain items without gift
    // boxes.
    for (const StageReward& stage : stageRewards)
        all.insert(all.end(), stage.reward.begin(), stage.reward.end());
    return all;
}

// A level

TableLevel SaveTheDogActivity::getTableLevel(int levelIndex) {
    // Loaded at the first call and kept, so later calls do not read the file again.
    if (!levelIndexConfig)
        levelIndexConfig = ResManager::Instance().LoadActivityConfig(activityName, "level_index.json");
    // Levels count from 1 and rows from 0. Values below 1 use the first row, and levels past the
    // end repeat the last: with 100 rows, level 130 gets row index 99.
    const auto entry = std::min<std::size_t>(std::max(levelIndex, 1), levelIndexConfig->size());
    return TableLevel::parse(element(*levelIndexConfig, entry - 1));
}

Json SaveTheDogActivity::LoadMapConfig(int levelId) const {
    return ResManager::Instance().LoadActivityConfig(activityName, fmt::format("level{}.json", levelId));
}

int SaveTheDogActivity::getFailedNum(int level) { return LocalStorage::GetInt(failCountKey(level)); }
void SaveTheDogActivity::addFailedLevel(int level) {
    // Reads the count and writes it back one higher; clearFailedLevel removes the key altogether.
    LocalStorage::SetInt(failCountKey(level), getFailedNum(level) + 1);
}
void SaveTheDogActivity::clearFailedLevel(int level) { LocalStorage::DeleteKey(failCountKey(level)); }

// Its content

void SaveTheDogActivity::setController(SaveTheDogSceneController& scene) { controller = scene; }

Ref<Template> SaveTheDogActivity::loadActivityPrefab(std::string_view name) const {
    return ResManager::Instance().LoadActivityPrefab(activityName, name);
}

Ref<Template> SaveTheDogActivity::LoadMapItemPrefab(std::string_view name) const {
    // Without a scene, or when the scene has no such prefab, the item is loaded on the spot.
    const Ref<Template> preloaded = controller ? controller->getMapItemPrefab(name) : nullptr;
    return preloaded ? preloaded : loadActivityPrefab(name);
}

Ref<Atlas> SaveTheDogActivity::getActivityAtlas() const {
    return AtlasLoader::Instance().getActivityAtlas(activityName);
}

Ref<Sprite> SaveTheDogActivity::getRewardIcon(ItemType type, bool isBig, int) const {
    // Null for other types: this activity only has pictures for its own energy.
    if (type != ItemType::SaveTheDogEnergy) return nullptr;
    return getSpriteByName(isBig ? "dog_energy_big" : "dog_energy");
}

Object* SaveTheDogActivity::showParticleEffect(std::string_view name, Object* parent, Vec3 position) const {
    const Ref<Template> view = loadActivityPrefab(name);
    if (!view) return nullptr;
    Object& effect = view->instantiate(parent);
    // The position is in world space, so it is set after the effect has been attached to its
    // parent.
    effect.setWorldPosition(position);
    effect.setActive(true);
    // An effect with particles destroys itself when they stop, so the returned pointer must not be
    // kept beyond that. One without them stays until something else removes it.
    if (auto* particles = effect.get<Particles>())
        particles->onStop.listen(effect, [&effect] { effect.destroy(); });
    return &effect;
}
