#pragma once

class Realm;
struct Player;

// For a while after each spin of the quest slot, nobody takes the player's coins.
bool isProtectedByQuest(Player& player, Realm& realm);
