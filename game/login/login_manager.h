#pragma once

#include <cstdint>
#include <string>

#include "engine/clock.h"
#include "game/core/singleton.h"

// Logs the player in, and keeps the server's clock.
class LoginManager : public Singleton<LoginManager> {
public:
    std::int64_t getServerTime() const { return Clock::utcMs(); }  // UTC ms
    std::string projectVersionMd5;                                 // of the content that the server expects
};
