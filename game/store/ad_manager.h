#pragma once

#include <string>
#include <string_view>

#include "game/core/singleton.h"

// Decides when the player may watch an ad, by the group of the test that they are in.
class AdManager : public Singleton<AdManager> {
public:
    void setGroup(std::string_view group) { group_ = group; }
    const std::string& getGroup() const { return group_; }

private:
    std::string group_ = "a";
};
