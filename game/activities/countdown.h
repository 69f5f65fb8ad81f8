#pragma once

#include "game/hud/widgets/countdown.h"

class ActivityBase;
class Text;
enum class EnumTextKey;

// The countdown of an event. It runs for as long as its label lives, and outlasts a relogin.
Timer showTimeLeft(Text& label, const ActivityBase& activity);                        // "01:02:05"
Timer showTimeLeft(Text& label, const ActivityBase& activity, EnumTextKey sentence);  // which has it as {0}
Timer showEndsIn(Text& label, const ActivityBase& activity);                          // "Ends in 01:02:05"
