#pragma once

#include "engine/base/json.h"

// What the game adds to the command `state`: see engine/platform/drive.h. It creates no manager by asking.
void describeGame(Json& state);
