#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "game/ui/guide/guide_step.h"

// Which steps of the tutorial the player has finished. The server keeps the list; what it hasn't heard of yet
// is remembered on the phone and reported with the next login. Steps may also bear a free name.
namespace GuideUtil {

bool IsGuideFinished(GuideStep step);
bool IsGuideFinished(std::string_view name);
void SetGuideFinished(GuideStep step);
void SetGuideFinished(std::string_view name);

void InitFinishedGuides(std::vector<std::string> guides);  // the server's list, at login
bool ExistInServerGuides(std::string_view guideKey);

bool IsNewbieGuide(GuideStep step);
bool IsNewbieGuideFinished();

int GetSpinCount();          // spins the player has made
bool IsServerGuideFinish();  // enough of them to open the menu, the daily wheel and the offers

}  // namespace GuideUtil
