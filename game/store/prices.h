#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "game/data/records/product.h"

// The figures on a price tag, all in whole numbers.

const Item& mainItemOf(const Product& product);  // its first; none of no kind when it has no items

std::int64_t withPercentMore(std::int64_t count, std::int32_t percent);
std::int32_t savingPercent(std::int32_t percentMore);  // 100 % more is 50 % off

// What so much more would cost, written like the price: "$9.99", 999 cents and 100 % are "$19.98". It has no trailing
// zeros, and is empty for a price without a decimal point.
std::string originPriceText(std::string_view priceText, std::int64_t cents, std::int32_t percentMore);
