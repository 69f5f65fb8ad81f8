/*
 * Runs Lua scripts that replace C++ methods of `Shop` while the program runs, and checks what
 * callers then get. A script names a method by its signature; its function receives the original
 * first, then the object unless the method is static, then the arguments. Patches last until a
 * later script replaces them or the `Patcher` is destroyed, which puts the originals back. The
 * later tests cover scripts that fail, never end or release the patcher in the middle of a call.
 */
#include "game/app/patch/patcher.h"

#include <fmt/format.h>

#include <optional>
#include <thread>

#include "tests/app_test.h"
#include "tests/patch/patched.h"

namespace {

struct PatcherTest : AppTest {
    // Optional, so that a test can destroy it early and look at the restored methods.
    std::optional<Patcher> patcher{std::in_place};
    Shop shop;
};

TEST_F(PatcherTest, ReplacesEveryKindOfMethodAndPutsItBack) {
    ASSERT_TRUE(patcher->run(R"lua(--0123
        patch("int64 Shop::Price(int, bool)", function(original, self, building, repair)
            return original(self, building, not repair) * 1000000000000
        end)
        patch("std::string Shop::Greet(const std::string&, std::string_view) const", function(original, self, name, title)
            return original(self, name .. "!", "Dear " .. title) .. string.rep("x", 40)
        end)
        patch("float Shop::Scale(float, double)", function(original, self, a, b) return original(self, a, b) + 0.5 end)
        patch("Shop* Shop::Next(Shop*)", function(original, self, other) return self end)
        patch("enum Weather Shop::Forecast(enum Weather)", function(original, self, today) return 1 - today end)
        patch("static int Shop::Count(int)", function(original, a) return original(a) * 10 end)
        patch("int Shop::Virtual()", function(original, self) return 77 end)
    )lua"));
    // The patch turns `false` into `true`, so the original gives 101. The factor carries the
    // result far beyond 32 bits, which shows that the whole int64 comes back.
    EXPECT_EQ(shop.Price(1, false), 101'000'000'000'000);
    EXPECT_EQ(shop.Price(std::int64_t{5}), 5) << "the other overload stays";
    // 101 for the first price and 200 for the second, as the patch flips both flags, each times
    // the factor.
    EXPECT_EQ(shop.Total(), 301'000'000'000'000) << "calls within one file are patched too";
    // The added 40 letters make the string too long for the small buffer inside a common
    // `std::string`, so memory on the heap changes hands too.
    EXPECT_EQ(shop.Greet("Ann", "Queen"), "Dear Queen Ann!" + std::string(40, 'x'));
    EXPECT_FLOAT_EQ(shop.Scale(2, 3), 6.5f);
    EXPECT_EQ(shop.Next(nullptr), &shop);
    // Enums reach the script as plain numbers: 1 - 0 is `Rain`.
    EXPECT_EQ(shop.Forecast(Weather::Sun), Weather::Rain);
    EXPECT_EQ(Shop::Count(1), 20);
    // Made after the patch and called through a pointer: the patch belongs to the method, not to
    // one object.
    std::unique_ptr<Shop> other = std::make_unique<Shop>();
    EXPECT_EQ(other->Virtual(), 77);

    patcher.reset();
    EXPECT_EQ(shop.Total(), 301);
    EXPECT_EQ(shop.Greet("Ann", "Queen"), "Queen Ann");
    EXPECT_EQ(other->Virtual(), 3);
}

TEST_F(PatcherTest, CallsOtherMethods) {
    ASSERT_TRUE(patcher->run(R"lua(
        local shop = call("static Shop& Shop::Instance()")
        patch("int Shop::Virtual()", function(original, self)
            return call("int64 Shop::Price(int, bool)", shop, original(self), true)
        end))lua"));
    // The original gives level 3, and `Price(3, true)` is 301.
    EXPECT_EQ(shop.Virtual(), 301);
}

TEST_F(PatcherTest, PassesOnObjectsThatItDoesNotKnow) {
    ASSERT_TRUE(
        patcher->run(R"lua(patch("void Shop::OnDone(std::function<void()>)", function(original, self, call)
        original(self, call) original(self, call) end))lua"));
    int calls = 0;
    shop.OnDone([&] { ++calls; });
    // The script can't look into a `std::function` but can hand it on, and the first call must not
    // use it up for the second.
    EXPECT_EQ(calls, 2);
}

TEST_F(PatcherTest, ReplacesWhatTakesItsTime) {
    const auto outcome = [&] {
        std::optional<int> delivered;
        // The references are parameters, not captures: parameters live in the coroutine's frame,
        // while the closure is gone after this statement.
        run(nobody, [](Shop& shop, std::optional<int>& delivered) -> Flow<> {
            delivered = co_await orderFrom(shop);
        }(shop, delivered));
        // Already set before any frame has passed, so the flow never waited.
        if (delivered) return fmt::format("{} at once", *delivered);
        for (int frame = 0; frame < 5 && !delivered; ++frame) App::step(0.02);
        return fmt::format("{} later", delivered.value_or(-1));
    };
    // All the scripts run in the same patcher, so their patches add up. That is why the last row
    // gives 3 instead of 4: `Deliver` still has the patch of the fourth row, which asks for 3 and
    // then breaks. A patch that returns nothing yields 0 without a wait, even if it called the
    // original.
    const std::pair<const char*, const char*> cases[] = {
        {"", "1 later"},
        {R"lua(patch("Flow<int> Shop::Deliver(int)", function(original, self, count) return original(self, 2) end))lua",
         "2 later"},
        {R"lua(patch("Flow<int> Shop::Deliver(int)", function(original, self) original(self, 2) end))lua",
         "0 at once"},
        {R"lua(patch("Flow<int> Shop::Deliver(int)", function(original, self) original(self, 3) error("late") end))lua",
         "3 later"},
        {R"lua(patch("static Flow<int> orderFrom(Shop&)", function() end))lua", "0 at once"},
        {R"lua(patch("static Flow<int> orderFrom(Shop&)", function(original, shop)
                return call("Flow<int> Shop::Deliver(int)", shop, 4) end))lua",
         "3 later"},
    };
    for (const auto& [script, expected] : cases) {
        ASSERT_TRUE(patcher->run(script));
        EXPECT_EQ(outcome(), expected) << script;
    }
}

TEST_F(PatcherTest, ABrokenPatchCostsNothingButItself) {
    EXPECT_FALSE(patcher->run("this is no script"));
    EXPECT_FALSE(patcher->run("error('stop')"));
    // An unknown or unreadable signature makes `patch` return a false value instead of raising an
    // error, so a script can carry on without that patch.
    EXPECT_TRUE(patcher->run(R"lua(
        assert(not patch("int Shop::Gone()", print))
        assert(not patch("nonsense", print))
        assert(not io and not os and not require and not load and not debug and not coroutine)
        patch("int Shop::Virtual()", function() error("broken") end)
        patch("static int Shop::Count(int)", function(original, a) original(a) error("late") end))lua"));
    // It broke before calling the original, so the original runs in its place.
    EXPECT_EQ(shop.Virtual(), 3);
    EXPECT_EQ(Shop::Count(1), 2) << "what the original gave before the patch broke";
}

TEST_F(PatcherTest, ALaterScriptReplacesAnEarlierPatch) {
    for (const std::string sign : {"Sale", "Closed"}) {
        ASSERT_TRUE(patcher->run(R"lua(assert(patch("std::string Shop::Sign() const", function(original, self)
            return original(self) .. " )lua" +
                                 sign + "\" end))"));
        // The second round gives "Open Closed", not "Open Sale Closed": `original` is still the
        // C++ method, not the earlier patch.
        EXPECT_EQ(shop.Sign(), "Open " + sign);
    }
    patcher.reset();
    EXPECT_EQ(shop.Sign(), "Open");
}

TEST_F(PatcherTest, EndlessLoopsAndGreedAreStopped) {
    EXPECT_FALSE(patcher->run("while true do end"));
    // The error that stops the inner loop is caught by `pcall`, so it has to come again outside.
    EXPECT_FALSE(patcher->run("while true do pcall(function() while true do end end) end"));
    // Greed for memory: up to a thousand million strings of over 1000 letters each.
    EXPECT_FALSE(patcher->run("local t = {} for i = 1, 1e9 do t[i] = ('x'):rep(1000) .. i end"));
    EXPECT_FALSE(patcher->run("for i = 1, 1000 do ('x'):rep(4e6):upper() end"))
        << "few instructions, many seconds";
    EXPECT_FALSE(patcher->run("xpcall(function() while true do end end, function() while true do end end)"));
    // A finalizer would run whenever the collector or the closing of the state calls it, so a
    // script may not set one. Other metatables stay allowed, as the next line shows.
    EXPECT_FALSE(patcher->run("kept = setmetatable({}, {__gc = function() while true do end end})"));
    EXPECT_TRUE(patcher->run("assert(setmetatable({}, {__index = {a = 1}}).a == 1)"));
    // Only defines the function, so the script succeeds. Releasing the patcher must still come to
    // an end.
    EXPECT_TRUE(patcher->run("function release() while true do end end"));
    patcher.reset();
}

TEST_F(PatcherTest, MayBeReleasedByWhatItCalls) {
    static std::optional<Patcher>* running = &patcher;
    // A static is initialised only once, so a repeated run has to point it at the new fixture.
    // Being static also lets the lambda below do without a capture.
    running = &patcher;
    ASSERT_TRUE(
        patcher->run(R"lua(patch("void Shop::OnDone(std::function<void()>)", function(original, self, call)
        original(self, call) return 1 end))lua"));
    // The patcher goes away while its own patch is still on the stack, waiting for `original` to
    // return.
    shop.OnDone([] { running->reset(); });
    int calls = 0;
    shop.OnDone([&] { ++calls; });
    EXPECT_EQ(calls, 1);
}

TEST_F(PatcherTest, OtherThreadsGetTheOriginal) {
    ASSERT_TRUE(patcher->run(R"lua(patch("static int Shop::Count(int)", function() return 0 end))lua"));
    // The patch answers only on the thread of the game; another one gets 1 + 1 from the original.
    int there = 0;
    std::thread([&] { there = Shop::Count(1); }).join();
    EXPECT_EQ(there, 2);
    EXPECT_EQ(Shop::Count(1), 0);
}

}  // namespace
