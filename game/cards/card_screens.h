#pragma once

#include <string>

#include "engine/widgets/widgets.h"
#include "game/data/records/item.h"
#include "game/ui/ui_manager.h"

// What the card screens do alike.
namespace CardScreens {

void showProgress(Image& bar, Text& label, int64_t held, int64_t all);  // "7/9"
void showSetBoost(Object& badge, Text& label);                          // "+30%", or hidden without a boost
void showReady(Image& button, bool ready);                              // green or grey

std::string prizeText(const Item& prize);  // of a set: "2,000 pet XP"; empty for a kind that sets don't pay
std::string setRewardText(const Items& prizes);  // its spins and one thing more, in their colours

}  // namespace CardScreens
