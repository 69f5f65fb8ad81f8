#pragma once

#include <functional>

// What the buttons of the bar ask before they take the player away from where they are.
namespace Leaving {

bool slotAllows();                    // the reels stand still; asking stops the auto spin
bool questSlotAllows();               // the same in the scene of the quest
bool islandAllows();                  // nothing is being built
std::function<void()> onReturning();  // over the slot: lets its idle hand point again

}  // namespace Leaving
