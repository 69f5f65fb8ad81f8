#pragma once

#include <functional>
#include <initializer_list>
#include <string>
#include <string_view>

#include "engine/assets/assets.h"
#include "engine/motion/flow.h"
#include "game/data/records/item.h"

class ActivityEntranceBase;
class Image;
class Text;
struct ActivityData;
struct CollectItem;

// One timed event: when it is open and for whom, which content it needs, and what it shows. A relogin replaces
// every such object, so whatever outlives a call keeps an `ActivityRef`.
class ActivityBase : public Entity {
public:
    using Callback = std::function<void()>;
    ~ActivityBase() override = default;

    // Its life, as the manager tells it
    virtual void onInit(const Json& config);  // again when a join brings a newer entry
    virtual void setActivityData(Shared<ActivityData> data);
    virtual void onJoinActivity() {}
    virtual void updateActivityData(Shared<ActivityData> data) { activityData = std::move(data); }
    virtual void updateActivityConfig(const Json& /*config*/) {}
    virtual void takeOver(const ActivityBase& old);  // what only the client knows, from before a relogin
    virtual void handleReLogin() {}
    virtual void onDestroy() {}

    int getActivityId() const { return activityId; }
    const std::string& getActivityName() const { return activityName; }
    int getActivityType() const { return activityType; }
    bool isItemToActivity() const { return grantedByItem; }
    const Shared<ActivityData>& getActivityData() const { return activityData; }  // none until it is joined

    // When and for whom
    virtual bool isOpen() const;     // by its record and the clock: whoever asks whether it is on asks here
    virtual bool isLoading() const;  // it is the player's, but not joined or not downloaded yet
    bool isJoinActivity() const { return activityData != nullptr; }
    bool reachIsland() const;      // the player's island is one of those that have it
    bool isMeetVersion() const;    // this version of the app knows it
    bool checkAppVersion() const;  // the same, and if it doesn't the player is asked to update
    int getStartIsland() const { return openIsland; }
    std::int64_t getStartTime() const { return startTime; }
    bool isPermanentActivity() const { return endTime < 0; }
    std::int64_t getLeftTime() const;  // in ms, 0 or less once it is over
    virtual std::string getLeftTimeInStr() const;

    // Its content
    virtual std::string getResPath() const;
    virtual std::string getDownloadGroup() const { return "Activity"; }
    virtual List<Str> getBoxItemPaths() const;  // these two: the bundles that show `getAllRewards`
    virtual List<Str> getItemToActivityPaths() const;
    virtual List<Str> getCardPaths() const { return nullptr; }
    bool isResExist() const;
    std::string getViewPath(std::string_view view) const;  // of its bundle; empty when its name is no name
    std::string getIntroducePath() const { return getViewPath("IntroductionPopup"); }
    std::string getEntrancePrefabPath() const { return getViewPath("EntranceIcon"); }
    Ref<Template> getFlyIconPrefab() const;
    Ref<Sprite> getSpriteByName(std::string_view name) const;
    Ref<Sprite> getEntranceSprite() const;
    // Its own picture of the token that it gives out; none for every other item.
    virtual Ref<Sprite> getRewardIcon(ItemType, bool /*isBig*/, int /*itemId*/) const { return nullptr; }

    // Its icon at the edge of the screen; none when that can't be made
    virtual Ref<ActivityEntranceBase> createEntrance(bool fromLogin);
    Ref<ActivityEntranceBase> createLoadingEntrance() const;
    Ref<ActivityEntranceBase> createDefaultEntrance() const;  // which asks for an update
    virtual bool inRight() const { return true; }             // else among the offers
    virtual bool showRedDot() const { return false; }
    virtual void onEntranceClicked() { checkAppVersion(); }

    // It is over and the server has told how it stood at the end: what there is to see of that. The manager calls
    // it when it interrupts nothing, and once.
    virtual Flow<> onOver() { co_return; }

    // What the player has collected and not seen yet. Whoever shows it clears it, then calls back.
    int getChangedValue() const { return changedValue; }
    virtual void showValueChanged(Callback callback);
    virtual void clearChangedValue() { changedValue = 0; }

    // Events that collect on the slot, in sections with a reward each
    virtual bool useActivityReel() const { return false; }
    virtual Json getCollectPayout() const { return nullptr; }
    virtual List<Shared<CollectItem>> getCollectItems() const { return nullptr; }
    virtual Shared<CollectItem> getCurrentSectionItem() const { return nullptr; }
    virtual Shared<Item> getRewardsBoomItem() const { return nullptr; }  // on top of it, for a while
    virtual List<std::int32_t> getStageBoxList() const { return nullptr; }
    int getCollectRewardIndex() const { return collectRewardIndex; }
    virtual bool hasSectionReward() const { return false; }
    virtual void showRewardPopup(std::function<void(bool)> /*callback*/) {}  // only while it has one
    // Above 0, `itemRect` is the icon's size.
    void showRewardSmallIcon(const Shared<Item>& item, Image* rewardIcon, Text& rewardLabel, int itemRect,
                             bool forceShowSeasonCard = false);

    // Sprites of its atlas, for the slot's bar
    static constexpr std::string_view iconBackName = "iconBack";
    static constexpr std::string_view activityIconName = "activityIcon";
    static constexpr std::string_view progressBackName = "progressBack";
    static constexpr std::string_view progressName = "progress";

protected:
    virtual Items getAllRewards() const { return nullptr; }  // that its screens can show

    static constexpr int lastIsland = 99999;
    int activityId = 0;
    std::string activityName;  // also that of its bundle
    std::int64_t startTime = 0;
    std::int64_t endTime = 0;
    int activityType = 0;
    bool grantedByItem = false;
    int openIsland = 1;
    int endIsland = lastIsland;
    int openAppVersion = 0;
    Shared<ActivityData> activityData;
    int changedValue = 0;
    int collectRewardIndex = 0;  // the client's, which runs ahead of the record's
    int seasonPackItemId = 0;    // of the pack that the small icon shows
};

// An event of a type that this version of the app doesn't know.
class UnknowActivity : public ActivityBase {
public:
    bool isOpen() const override;
    Ref<ActivityEntranceBase> createEntrance(bool fromLogin) override;
};

// Says which class runs the events of some types; one line in its source file:
//   static const ActivityClass<CoinBoomActivity> coinBoomClass{ActivityType::COIN_BOOM};
void addActivityClass(int activityType, Shared<ActivityBase> (*make)());

template <class T>
struct ActivityClass {
    ActivityClass(std::initializer_list<int> activityTypes) {
        for (int type : activityTypes)
            addActivityClass(type, []() -> Shared<ActivityBase> { return std::make_shared<T>(); });
    }
};
