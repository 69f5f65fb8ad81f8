#include <cstdint>

#include "tests/net/fuzz_targets.h"

// The entry of libFuzzer; the variable FUZZ_TARGET names the target.
extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    static const char* const wanted = std::getenv("FUZZ_TARGET");
    for (auto [name, target] : fuzz::targets)
        if (wanted && name == wanted) target({reinterpret_cast<const char*>(data), size});
    return 0;
}
