#pragma once

#include <string>

class RunningGame;

// Tests reach places that chance never does. With DETOUR=S2CFoo:SEED in the environment the first such message of a
// test is made wild, the tireless player takes the game over from there, and the program ends with its verdict.
// DETOUR=scout only says which messages the test gets.
void takeDetourIfWanted(RunningGame& game, const std::string& test);
