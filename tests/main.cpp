#include <gmock/gmock.h>

#include <cstdlib>

#include "engine/assets/texture.h"

int main(int argc, char** argv) {
    setenv("LC_ALL", "C", 1);  // numbers read the same on every machine
    decodeOnlyWhatIsDrawn();
    testing::InitGoogleMock(&argc, argv);
    return RUN_ALL_TESTS();
}
