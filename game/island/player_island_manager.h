#pragma once

#include <cstdint>
#include <deque>
#include <string>

#include "engine/motion/flow.h"
#include "game/island/island_manager_base.h"
#include "game/island/view/build_anim.h"
#include "game/ui/hold.h"

class LevelUpBoxController;
struct ActivityIdParam;
struct C2SBuildOrFix;
struct IslandBeAttackedParam;
struct ItemChangeEventParam;
struct S2CBuildOrFix;

// The player's own island, below the slot machine: builds and repairs through the server, one request at a
// time, and leads from a finished island to the next. Its source files lie in player/.
class PlayerIslandManager : public IslandManagerBase {
public:
    using BuildingData = IslandData::BuildingData;
    static constexpr int islandOffset = -15;  // its height in the world
    static PlayerIslandManager* Current();    // none before the game scene

    void Show();  // the island, or after the last one that which is coming soon
    enum class OpenType { ShopEntry, Building, Menu };
    void ShowShop(OpenType openedBy);  // the shop is the same for all; a patch can tell them apart
    const std::string& getIslandName() const { return islandName; }
    const BuildingData& GetBuildingData(BuildingType type) const { return islandData.GetBuildingData(type); }

    // Building. `extraInfo` tells the server where the player did it; false: nothing has begun.
    void OnFixOrShowShop(BuildingController& building);  // a tap on the island
    bool UpgradeBuilding(const BuildingData& data, std::string extraInfo);
    Later<bool> OfferFix(BuildingType type,
                         std::string extraInfo);  // by an ad if there is one, else for coins
    bool FixBuilding(const BuildingData& data, std::string extraInfo, bool useAd);
    bool IsUpgradingBuilding(BuildingType type) const;  // its request isn't answered yet
    void refreshBuildingButtonStatus();

    // Of the next level or the repair, less the mania's discount; -1 when there is none.
    std::int64_t GetCurrPrice(const BuildingData& data) const;
    bool haveEnoughCoin(const BuildingData& data) const;
    BuildingType getFixLeastBuildingType() const;  // the cheapest repair; None without any damage

    // Where a screen finds them while the island shows
    Vec3 getBuildingPos(BuildingType type) const;
    Vec3 getCanUpgradeBuildingPos() const;  // the first sign that the player can pay, else the shop's entry

    // Whether the player may leave
    bool IsBuildIng() const { return _underBuildCnt > 0; }
    bool swiperEnable() const { return canSwiper; }
    void setSwiperEnable(bool enable) { canSwiper = enable; }

    // A random building that was left in the bag is played when the island shows next.
    bool HasRandomBuilding() const;
    bool randomBuildingFlag = false;
    void checkRandomBuilding();

    void created() override;
    void update(float seconds) override;

private:
    void InitIsland() override;
    bool CanBuild() const;  // not on the way to the next island, nor after the last
    void OnRefreshBuildButtonStatus();
    void OnReconnect();
    void OnActivityEnd(const ActivityIdParam& activity);
    void OnItemChanged(const ItemChangeEventParam& change);
    void OnIslandBeAttacked(const IslandBeAttackedParam& attack);
    bool IsBuildingValue(int value) const;          // one that this island can have
    void StoreLevel(BuildingType type, int value);  // in the profile and in the data
    Vec3 OnScreens(Vec3 onIsland) const;

    // building.cpp
    struct BuildOrFixInfo {
        BuildingType type;
        std::string extraInfo;
        bool useAd = false;
        bool guidingFirstBuilding = false;
        Hold lock;  // the player's first two builds are watched to their end
    };
    bool CanBegin(const BuildingData& data, bool useAd);
    void Enqueue(BuildOrFixInfo operation);
    Flow<> ProcessBuildOrFixQueue();
    C2SBuildOrFix RequestFor(const BuildOrFixInfo& operation) const;
    void OnBuilt(const S2CBuildOrFix& reply);
    void OnRefused(const S2CBuildOrFix& reply, const BuildOrFixInfo& operation);
    void ClearBuildOrFixQueue();
    void BeginWork(BuildingType type);
    Flow<> EndWork(BuildingType type, bool succeeded);
    Flow<> EndBuild(BuildOrFixInfo operation, Shared<S2CBuildOrFix> reply);
    void FlyStar(BuildingType type, int addedStars);
    void CountBuilds(int change);

    // next_island.cpp
    Flow<> GoToNextIsland(Shared<S2CBuildOrFix> reply);
    void TakeNextIsland(const S2CBuildOrFix& reply);
    Flow<> Sail(Shared<S2CBuildOrFix> reply);
    Flow<> ShowNewIslandFlag(bool animated);
    Flow<> ShowNewIslandRewardBox(Shared<S2CBuildOrFix> reply);
    Flow<> showRandomBuildingAnim(std::int64_t guid);

    // first_steps.cpp
    Flow<> firstGuide();
    Flow<> GuideStar();

    Shared<TableIsland> _islandTable;  // none after the last island
    std::deque<BuildOrFixInfo> _buildingOrFixOperationQueue;
    BuildAnimManager _buildAnimManager;
    int _underBuildCnt = 0;
    bool canSwiper = true;
    bool onTheWay = false;
    Ref<Object> _comingSoonIslandObj, _newIslandFlagAnimObj;
    Ref<LevelUpBoxController> _levelUpBoxController;
    Routine sending, guiding;
};
