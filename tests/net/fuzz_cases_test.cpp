/*
 * Runs each fuzz target over its stored cases, where a broken rule aborts the whole test program
 * instead of failing one expectation.
 */
#include <gtest/gtest.h>

#include "engine/base/files.h"
#include "tests/net/fuzz_targets.h"

TEST(FuzzCases, HoldWholeAndCutAnywhere) {
    for (auto [name, target] : fuzz::targets) {
        const Files::Path folder = Files::Path("tests/net/fuzz_cases") / name;
        const auto cases = Files::list(folder);
        // Without this, an empty folder would pass unnoticed.
        EXPECT_FALSE(cases.empty()) << name;
        for (const Files::Path& file : cases) {
            const std::string bytes = Files::read(folder / file).value();
            for (std::size_t size = 0; size <= bytes.size(); ++size) target(bytes.substr(0, size));
        }
    }
}
