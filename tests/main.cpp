#include <gmock/gmock.h>

#include <cstdlib>

int main(int argc, char** argv) {
    setenv("LC_ALL", "C", 1);  // numbers read the same on every machine
    testing::InitGoogleMock(&argc, argv);
    return RUN_ALL_TESTS();
}
