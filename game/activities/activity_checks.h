#pragma once

#include "engine/motion/flow.h"

// Shows what each event has collected since the player last saw it, one after the other.
Flow<> showChangedValues();
