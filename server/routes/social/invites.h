#pragma once

#include "server/occasion.h"

struct Request;

// The player has shared something. What an event changes of its record goes out with the answer.
using AtShare = Occasion<struct ShareReported, Request&>;
