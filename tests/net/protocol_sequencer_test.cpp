/*
 * Checks what Reset() clears; the counters are static and outlive a test, so the token count is
 * compared with its value at the start.
 */
#include <gtest/gtest.h>

#include "game/net/protocol_sequencer.h"

TEST(ProtocolSequencer, ANewStartCountsAnewButForTheTokenWheel) {
    const int token = ProtocolSequencer::TokenSeq();
    ProtocolSequencer::AddSequence(ProtocolSequencer::Spin);
    ProtocolSequencer::AddSequence(ProtocolSequencer::Spin);
    ProtocolSequencer::AddSequence(ProtocolSequencer::Token);
    // Names no counter, and must leave the others as they are.
    ProtocolSequencer::AddSequence(ProtocolSequencer::Count);
    EXPECT_EQ(ProtocolSequencer::SpinSeq(), 3);
    ProtocolSequencer::Reset();
    EXPECT_EQ(ProtocolSequencer::SpinSeq(), 1);
    EXPECT_EQ(ProtocolSequencer::TokenSeq(), token + 1);
}
