/*
 * Keeps the request numbers, which start at 1, and has them put back at a restart, all but that of
 * `Token`.
 */
#include "game/net/protocol_sequencer.h"

#include <algorithm>

#include "game/core/release_order.h"

std::int32_t ProtocolSequencer::numbers[Count] = {1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1};

void ProtocolSequencer::Reset() {
    const std::int32_t token = numbers[Token];
    std::ranges::fill(numbers, 1);
    numbers[Token] = token;
}

static const ReleasedAtRestart sequencerAtRestart{ReleaseStep::Sequencer, ProtocolSequencer::Reset};
