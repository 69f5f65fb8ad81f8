#pragma once

#include "engine/motion/flow.h"

class UIBase;

// Asks the player's friends for a card by a shared link, then closes the popup. A guest is offered to sign in.
Flow<> askForCard(UIBase& popup, int cardId);
