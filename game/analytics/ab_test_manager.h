#pragma once

#include <string>

#include "engine/base/json.h"
#include "game/core/singleton.h"

// The player's groups in tests of the game: those that the game server chose, and the numbers of the remote
// configuration, which go back to the server with the next login.
class ABTestManager : public Singleton<ABTestManager> {
public:
    void init();  // the groups of the profile
    void setServerGroup(const Json& groups);
    std::string getServerGroup() const;  // JSON text; empty when there is none
};
