#pragma once

// What the game asks of the player after a raid.
enum class Favour { Like, Rate };

// Whether it may ask for this one now, which then counts as done: each once a day, one of the two in a run of the game,
// and none on the first island or during auto spin.
bool takesTurnToAsk(Favour favour);
