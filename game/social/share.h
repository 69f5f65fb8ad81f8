#pragma once

#include "engine/motion/flow.h"

enum class ShareTopic { Finish, Attack, Raid };

// Shares what the player has just done, and tells the battle pass of it first. It ends when the share has
// reported back, whatever became of it.
Flow<> share(ShareTopic topic);

// Only tells the battle pass, when one runs; ends whether the server answers or not.
Flow<> shareRequest();
