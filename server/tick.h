#pragma once

#include "server/occasion.h"

struct Player;
class Realm;

// Once a second for each player who is connected: for what they must hear of without asking, by `Realm::push`.
using EverySecond = Occasion<struct SecondPassed, Player&, Realm&>;
