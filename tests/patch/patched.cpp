/*
 * Gives each method a small, predictable result, so that a test can tell from the value whether
 * the original or a patch has answered.
 */
#include "tests/patch/patched.h"

std::int64_t Shop::Price(int building, bool repair) { return building * 100 + repair; }
std::int64_t Shop::Price(std::int64_t building) { return building; }
// Makes 100 + 201 = 301 as long as `Price` is unpatched.
std::int64_t Shop::Total() { return Price(1, false) + Price(2, true); }
std::string Shop::Greet(const std::string& name, std::string_view title) const {
    return std::string(title) + " " + name;
}
std::string Shop::Sign() const { return "Open"; }
float Shop::Scale(float a, double b) { return a * static_cast<float>(b); }
Shop* Shop::Next(Shop* other) { return other; }
Weather Shop::Forecast(Weather today) { return today; }
void Shop::OnDone(std::function<void()> call) { call(); }
int Shop::Count(int a) { return a + 1; }
int Shop::Virtual() { return level; }
Shop& Shop::Instance() {
    static Shop shop;
    return shop;
}
Flow<int> Shop::Deliver(int count) {
    // Waits one frame for each item, so a count of 0 or less returns without waiting.
    for (int left = count; left > 0; --left) co_await nextFrame();
    co_return count;
}
Flow<int> orderFrom(Shop& shop) { co_return co_await shop.Deliver(1); }
