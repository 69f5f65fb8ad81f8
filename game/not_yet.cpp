// Gives way to the real body as soon as that is there.
#include "game/ui/guide/guide_util.h"

__attribute__((weak)) bool GuideUtil::IsServerGuideFinish() { return true; }
