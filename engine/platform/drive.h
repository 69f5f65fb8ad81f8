#pragma once

#include <string>

#include "engine/base/json.h"
#include "engine/base/signal.h"
#include "engine/motion/flow.h"

// Plays the game by commands on the program's input, one a line, each answered by one line of JSON: for
// tests, and for everybody who wants to see what they built. Places are pixels of the screenshot, from the
// upper left.
//   wait SECONDS
//   until NAME SECONDS     a loaded scene, or a shown object of that name or with a component of that class
//   tap NAME | tap X Y     of several the topmost; OUTER/INNER is a name anywhere below another
//   drag X1 Y1 X2 Y2 ... SECONDS
//   type TEXT | key back | key enter | key delete | key LETTER
//   minimise | restore     in between the game stands still, and commands are still answered
//   minimise SECONDS       both at once, as if so much time had gone by in between
//   resize WIDTH HEIGHT    gives the screen another shape; without a window
//   clock SECONDS          sets the phone's wall clock forward, or back
//   screenshot FILE | state | quit
// What can't be done is answered by {"error": "..."}.
namespace Drive {

void start();  // ends the game with the end of the input
Flow<Json> execute(std::string command);
extern Signal<double> onClockMoved;  // by so many seconds
extern Signal<Json&> onState;        // adds to the answer of `state`

}  // namespace Drive
