#pragma once

#include "game/data/records/item.h"

class Realm;
struct Player;

// Takes the cards of a gift from its sender: spare copies only, five a day, golden ones only while a golden trade
// lists them. Returns the answer to the request: a failure that has taken nothing, or the "cardSendInfo".
Json takeGiftCards(Player& sender, Realm& realm, const Items& cards);

int32_t cardsSentToday(Player& player, const Realm& realm);
