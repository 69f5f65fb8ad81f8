/*
 * Computes the figures of a price tag with integer arithmetic, multiplying before it divides so
 * that no precision is lost early. Percentages are cut down to whole numbers, while
 * originPriceText adds half a cent first and so rounds to the nearest one.
 */
#include "game/store/prices.h"

#include <fmt/format.h>

#include <algorithm>

#include "game/core/saturate.h"

const Item& mainItemOf(const Product& product) {
    static const Item none(ItemType::None, 0);
    return product.items.empty() || !product.items[0] ? none : *product.items[0];
}

std::int64_t withPercentMore(std::int64_t count, std::int32_t percent) {
    return saturatedProduct(count, std::int64_t{100} + percent) / 100;
}

std::int32_t savingPercent(std::int32_t percentMore) {
    // More goods for the same money count as a discount here: 50 % more gives 5000 / 150, cut to
    // 33.
    return percentMore <= 0 ? 0 : static_cast<std::int32_t>(100LL * percentMore / (100LL + percentMore));
}

std::string originPriceText(std::string_view priceText, std::int64_t cents, std::int32_t percentMore) {
    const std::size_t first = priceText.find_first_of("0123456789");
    if (first == std::string_view::npos) return "";
    std::string_view number =
        priceText.substr(first, priceText.find_first_not_of("0123456789.,", first) - first);
    // The run may end in punctuation of the surrounding text: "9.99." becomes "9.99".
    number = number.substr(0, number.find_last_of("0123456789") + 1);
    if (number.find('.') == std::string_view::npos) return "";

    const std::int64_t origin =
        saturatedSum(saturatedProduct(cents, std::int64_t{100} + percentMore), 50) / 100;
    const std::size_t mark = number.find_last_of(".,");
    // Counted from the mark on, "9.99" has three characters and "1.234" has four.
    const bool hasCents = number.size() - mark <= 3;  // else the mark parts thousands
    std::string written = std::to_string(origin / 100);
    if (hasCents && origin % 100 != 0) {
        written += fmt::format("{}{:02}", number[mark], origin % 100);
        if (written.ends_with('0')) written.pop_back();
    }
    return std::string(priceText).replace(first, number.size(), written);
}
