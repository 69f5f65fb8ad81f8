/*
 * Shortens numbers, checks texts and draws at random. Number texts and rounding share one table of
 * bands, so a change there moves both. Text checks first decode UTF-8 into code points and then
 * compare these with ranges. The integer draws go through getRandomNum, whose upper end is left
 * out, and the loops and index sums below count on that; weighted draws instead compare one float
 * with running sums.
 */
#include "game/core/util.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <limits>
#include <numeric>
#include <span>
#include <utility>

#include "engine/base/files.h"
#include "engine/base/random.h"
#include "game/core/separators.h"
#include "game/ui/locale/locale_manager.h"

namespace {

// Up to which number, how it is shortened, and whether a decimal shows.
struct Band {
    std::int64_t below;
    // 1 means that the number is written out in full.
    std::int64_t unit;
    const char *suffixKey, *suffix;  // the second, until the texts are loaded
    bool decimal;
};
// Has to ascend by `below`, as the first match counts: 2,500,000 lands in the third row and shows
// a decimal, 25,000,000 in the fourth and shows none.
constexpr Band bands[] = {
    {10'000, 1, "", "", false},
    {1'000'000, 1'000, "common_k", "K", false},
    {10'000'000, 1'000'000, "common_m", "M", true},
    {1'000'000'000, 1'000'000, "common_m", "M", false},
    {10'000'000'000, 1'000'000'000, "common_b", "B", true},
    {std::numeric_limits<std::int64_t>::max(), 1'000'000'000, "common_b", "B", false},
};
// The search leaves out the last band, which is thus the answer when no other fits, and the result
// can always be dereferenced. Negative numbers match the first band and are never shortened.
const Band& bandOf(std::int64_t num) {
    return *std::find_if(std::begin(bands), std::end(bands) - 1,
                         [&](const Band& band) { return num < band.below; });
}

// A leading byte gives the top bits and each following byte adds six: C3 A9 becomes 3, then 3 << 6
// | 0x29 = 0xE9. Following bytes with nothing before them are dropped; otherwise the text is taken
// to be well formed.
std::vector<char32_t> codePoints(std::string_view text) {
    std::vector<char32_t> points;
    for (unsigned char byte : text) {
        if (byte < 0x80) points.push_back(byte);
        else if (byte >= 0xF0) points.push_back(byte & 0x07);
        else if (byte >= 0xE0) points.push_back(byte & 0x0F);
        else if (byte >= 0xC0) points.push_back(byte & 0x1F);
        else if (!points.empty()) points.back() = points.back() << 6 | (byte & 0x3F);
    }
    return points;
}

using Range = std::pair<char32_t, char32_t>;
bool isIn(std::span<const Range> ranges, char32_t point) {
    return std::ranges::any_of(ranges, [&](Range r) { return r.first <= point && point <= r.second; });
}

}  // namespace

std::string Util::toThreeParts(std::int64_t num) {
    std::string text = std::to_string(num);
    // Keeps a separator from landing right behind the minus: "-123456" becomes "-123,456". Going
    // from right to left leaves the places still to come unmoved.
    const std::ptrdiff_t start = num < 0 ? 1 : 0;
    for (auto i = std::ssize(text) - 3; i > start; i -= 3) text.insert(i, Separators::current().group);
    return text;
}

std::string Util::formatNumber(std::int64_t num) {
    const Band& band = bandOf(num);
    if (band.unit == 1) return toThreeParts(num);

    const std::string suffix = LocaleManager::L(band.suffixKey, band.suffix);
    const float shortened = static_cast<float>(num) / static_cast<float>(band.unit);
    if (!band.decimal) return toThreeParts(std::llround(shortened)) + suffix;
    // Rounded as a whole number of tenths, so that a zero decimal can be left out: 1,234,567 gives
    // 12 and reads "1.2M", while 2,000,000 gives 20 and reads "2M".
    const long long tenths = std::llround(shortened * 10);
    std::string text = std::to_string(tenths / 10);
    if (tenths % 10 != 0) text += Separators::current().point + std::to_string(tenths % 10);
    return text + suffix;
}

std::int64_t Util::getRoundNumber(std::int64_t num) {
    const Band& band = bandOf(num);
    // With a decimal the step is a tenth of the unit: 1,234,567 is cut to 1,200,000, and 12,345 in
    // the band of thousands to 12,000.
    return num - num % (band.decimal ? band.unit / 10 : band.unit);
}

bool Util::isFloatEqual(float a, float b) {
    return std::abs(a - b) < std::numeric_limits<float>::denorm_min();
}

// Compares part by part as numbers, so "1.10" is above "1.9". A part without leading digits counts
// as 0. When all shared parts are equal, the version with more parts is the higher one, even if
// they are zeros: "1.2" against "1.2.0" gives -1.
int Util::compareVersion(std::string_view version1, std::string_view version2) {
    const auto takePart = [](std::string_view& version) {
        int part = 0;
        std::from_chars(version.data(), version.data() + version.size(), part);
        const auto dot = version.find('.');
        version = dot == version.npos ? std::string_view() : version.substr(dot + 1);
        return std::pair(part, dot != version.npos);
    };
    for (;;) {
        const auto [part1, more1] = takePart(version1);
        const auto [part2, more2] = takePart(version2);
        if (part1 != part2) return part1 > part2 ? 1 : -1;
        if (!more1 || !more2) return more1 - more2;
    }
}

std::string Util::getMd5(std::string_view msg) { return Files::md5(msg); }

bool Util::containEmoj(std::string_view text) {
    constexpr Range emojis[] = {
        {0xA9, 0xA9},       {0xAE, 0xAE},       {0x203C, 0x203C},   {0x2049, 0x2049},   {0x2122, 0x2122},
        {0x2139, 0x2139},   {0x2194, 0x21AA},   {0x231A, 0x25FF},   {0x2600, 0x2B60},   {0x3200, 0x3299},
        {0x1F004, 0x1F251}, {0x1F300, 0x1F3FF}, {0x1F400, 0x1F64F}, {0x1F680, 0x1F6FF}, {0x1F910, 0x1F9C0},
    };
    constexpr char32_t asPicture = 0xFE0F, asKey = 0x20E3;  // they turn the sign before them into an emoji
    const auto points = codePoints(text);
    for (std::size_t i = 0; i < points.size(); ++i) {
        if (isIn(emojis, points[i])) return true;
        // 0 stands for the end of the text and matches neither sign.
        const char32_t next = i + 1 < points.size() ? points[i + 1] : 0;
        const char32_t last = i + 2 < points.size() ? points[i + 2] : 0;
        if (next == asPicture && (points[i] == ' ' || isIn({{{0x2600, 0x3299}}}, points[i]))) return true;
        if (next == asKey && last == asPicture && isIn({{{'#', '9'}}}, points[i])) return true;
    }
    return false;
}

bool Util::containPunctuation(std::string_view text) {
    // The gaps at 0x27 and 0x2D let "'" and "-" through, and the blank lies below the first range;
    // isValidName depends on all three.
    constexpr Range punctuation[] = {{0x21, 0x26}, {0x28, 0x2C}, {0x2E, 0x2F}, {0x3A, 0x40},
                                     {0x5B, 0x60}, {0x7B, 0x7E}, {0xA0, 0xBF}};
    return std::ranges::any_of(codePoints(text), [&](char32_t point) { return isIn(punctuation, point); });
}

bool Util::isValidName(std::string_view text) { return !containEmoj(text) && !containPunctuation(text); }

std::int32_t Util::getRandomNum(std::int32_t min, std::int32_t max) { return Random::range(min, max); }

std::int32_t Util::getRandomNumNoRepeating(std::int32_t min, std::int32_t max, std::int32_t last) {
    // Nothing to avoid if `last` is out of range, and no other choice if the range holds a single
    // number.
    if (last < min || last >= max || min + 1 == max) return getRandomNum(min, max);
    const std::int32_t drawn = getRandomNum(min, max - 1);  // as if `last` were not there
    // Closes the gap at `last`: for 0 to 5 with last 2, the draw is 0 to 3, and 2 and 3 become 3
    // and 4. The numbers left keep equal chances.
    return drawn < last ? drawn : drawn + 1;
}

// Each place swaps with one strictly before it, as `i` itself isn't drawn; that is what moves
// every entry. Drawing up to and including `i` would let some stay.
void Util::shuffle(std::vector<std::int32_t>& list) {
    for (auto i = std::ssize(list) - 1; i > 0; --i)
        std::swap(list[i], list[getRandomNum(0, static_cast<int>(i))]);
}

std::vector<std::int32_t> Util::pickData(std::int32_t n, std::int32_t pickCount) {
    std::vector<std::int32_t> pool(std::max(n, 0));
    std::iota(pool.begin(), pool.end(), 0);
    std::vector<std::int32_t> picked;
    for (std::int32_t i = 0; i < std::min(pickCount, n); ++i) {
        std::int32_t& place = pool[getRandomNum(0, n - i)];
        // The last number still in play fills the hole, and the next draw leaves its old place
        // out. With n = 5 and place 1 drawn, the pool goes on as 0, 4, 2, 3, so no number comes
        // twice.
        picked.push_back(std::exchange(place, pool[n - i - 1]));
    }
    return picked;
}

std::int32_t Util::getRandomValueWithWeight(const std::vector<std::int32_t>& numbers,
                                            const std::vector<std::int32_t>& weights) {
    if (numbers.size() != weights.size() || numbers.empty()) return -1;
    return numbers[GetRandomIndex(CalculateCumulativeProbabilities(weights))];
}

// Weights 1, 3, 4 become 0.125, 0.5, 1. The total is added up in 64 bits, since many weights could
// overflow 32.
std::vector<float> Util::CalculateCumulativeProbabilities(const std::vector<std::int32_t>& weights) {
    const auto total = static_cast<float>(std::accumulate(weights.begin(), weights.end(), std::int64_t{0}));
    std::vector<float> sums;
    float sum = 0;
    for (std::int32_t weight : weights) sums.push_back(sum += static_cast<float>(weight) / total);
    return sums;
}

std::int32_t Util::GetRandomIndex(const std::vector<float>& cumulativeProbabilities) {
    const float drawn = Random::range(0.0f, 1.0f);
    const auto found = std::ranges::find_if(cumulativeProbabilities, [&](float sum) { return sum >= drawn; });
    const auto index = found - cumulativeProbabilities.begin();
    // Rounding can leave the last sum just short of 1 and a draw above it; that draw goes to the
    // last entry. An empty list gives -1, which is why getRandomValueWithWeight turns it away
    // beforehand.
    return static_cast<std::int32_t>(std::min(index, std::ssize(cumulativeProbabilities) - 1));
}

// Whether the line rises or falls decides which pair of control points bends clockwise. From (0,0)
// to (2,4), clockwise, they are (0,2) and (1,4), up the left side and over the top; the other way
// round they are (1,0) and (2,2). Their z is 1 whatever the ends have.
std::vector<Vec3> Util::getAverageBezierPath(Vec3 startPos, Vec3 endPos, bool clockwise) {
    const Vec3 s = startPos, e = endPos, middle = (s + e) * 0.5f;
    const bool falling = (e.x - s.x) * (e.y - s.y) < 0;
    if (clockwise != falling) return {e, {s.x, middle.y, 1}, {middle.x, e.y, 1}};
    return {e, {middle.x, s.y, 1}, {e.x, middle.y, 1}};
}
