#include "game/core/singleton.h"
