#include <gtest/gtest.h>

#include "game/net/messages/message.h"

TEST(Messages, Exist) { EXPECT_TRUE(S2C::Create("S2CCostItem")); }
