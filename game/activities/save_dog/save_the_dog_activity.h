#pragma once

#include <optional>
#include <set>

#include "game/activities/counting/counting_activity.h"

class Object;
class SaveTheDogSceneController;

// An entry of the level index: which file a level is, and how long its line may be.
struct TableLevel {
    int level = 0;
    float length = 0;

    static TableLevel parse(const Json& node);
};

// The event whose levels the player wins by drawing one line. Attacks and raids fill a bar that pays energy, and
// energy pays for the next level. Both level and energy are the profile's.
class SaveTheDogActivity : public CountingActivity {
public:
    struct StageReward {
        int levelId = 0;
        int isBig = 0;
        Items reward;

        static std::optional<StageReward> parse(const Json& node);
    };

    void onInit(const Json& config) override;
    void onJoinActivity() override { clearProgress(); }
    void updateActivityData(Shared<ActivityData> data) override { takeCount(std::move(data)); }
    void takeOver(const ActivityBase& old) override;
    Ref<ActivityEntranceBase> createEntrance(bool fromLogin) override;
    bool showRedDot() const override { return true; }
    void onEntranceClicked() override;

    // The bar
    Shared<CollectItem> getCurrentSectionItem() const override;
    int getLastRewardCount() const;  // what the bar has shown last
    void setLastRewardCount(int count);
    int getLastRewardIndex() const;
    void setLastRewardIndex(int index);
    void clearProgress();

    // The path and its prizes
    static int getTotalLevel() { return totalLevel; }
    void updateStageRewards(const List<Json>& rewards);  // an empty list changes nothing
    Shared<Item> getLevelReward(int level) const;
    Items getBigReward() const;

    // A level. Numbers past the index use its last entry; without an index the entry is blank.
    TableLevel getTableLevel(int levelIndex);
    int getLevelName(int levelIndex) { return getTableLevel(levelIndex).level; }
    Json LoadMapConfig(int levelId) const;
    // Help that may be paid for, since its answer was lost: the server can't tell a second try from a second purchase, so
    // none is sent.
    std::set<std::string> unansweredPurchases;
    int getHintGem() const { return hintGems; }
    int getSkipGem() const { return skipGems; }
    static int getFailedNum(int level);
    static void addFailedLevel(int level);
    static void clearFailedLevel(int level);

    // Its content
    std::string getMainUIPath() const { return getViewPath("MainUI"); }
    std::string getPlayUIPath() const { return getViewPath("PlayUI"); }
    std::string getWinUI() const { return getViewPath("LevelWinPop"); }
    std::string getInfoUI() const { return getViewPath("InfoUI"); }
    void setController(SaveTheDogSceneController& scene);
    Ref<Template> loadActivityPrefab(std::string_view name) const;
    Ref<Template> LoadMapItemPrefab(std::string_view name) const;
    Ref<Template> getLevelTemplatePrefab() const { return loadActivityPrefab("TemplateLevel"); }
    Ref<Atlas> getActivityAtlas() const;
    Ref<Sprite> getRewardIcon(ItemType type, bool isBig, int itemId) const override;
    Object* showParticleEffect(std::string_view name, Object* parent, Vec3 position) const;  // once

protected:
    Items getAllRewards() const override;

private:
    static constexpr int totalLevel = 550;

    std::optional<Json> levelIndexConfig;
    int hintGems = 5;
    int skipGems = 5;
    Ref<SaveTheDogSceneController> controller;
    std::vector<StageReward> stageRewards;
};
