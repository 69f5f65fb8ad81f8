#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>

#include "game/core/singleton.h"

enum class BuildingType : std::int32_t;

// Decides when the player may watch an ad, by the group of the test that they are in.
class AdManager : public Singleton<AdManager> {
public:
    void init();  // asks the server which ads there are, once
    void OnApplicationPause(bool pause);

    void setGroup(std::string_view group) { group_ = group; }
    const std::string& getGroup() const { return group_; }

    bool canFixBuildingByAd(BuildingType buildingType);

    // Ads that come unasked, between two moments of the game.
    void setInterForbid(bool forbid) { interForbid_ = forbid; }
    bool getInterForbid() const { return interForbid_; }
    void checkShowInterstitial(std::function<void()> callback, std::string_view placement);

private:
    bool interForbid_ = false;
    std::string group_ = "a";
};
