#pragma once

#include "engine/json.h"

// What the game adds to the command `state`: see engine/drive.h. It creates no manager by asking.
void describeGame(Json& state);
