#pragma once

#include <concepts>
#include <limits>
#include <type_traits>

// Sums and products of amounts that come from outside: they stop at the end of their range instead of
// starting from the other end.

template <std::signed_integral T>
constexpr T endOfRange(bool upper) {
    return upper ? std::numeric_limits<T>::max() : std::numeric_limits<T>::min();
}

template <std::signed_integral T>
constexpr T saturatedSum(T a, std::type_identity_t<T> b) {
    T sum;
    return __builtin_add_overflow(a, b, &sum) ? endOfRange<T>(b > 0) : sum;
}

template <std::signed_integral T>
constexpr T saturatedDifference(T a, std::type_identity_t<T> b) {
    T difference;
    return __builtin_sub_overflow(a, b, &difference) ? endOfRange<T>(b < 0) : difference;
}

template <std::signed_integral T>
constexpr T saturatedProduct(T a, std::type_identity_t<T> b) {
    T product;
    return __builtin_mul_overflow(a, b, &product) ? endOfRange<T>((a < 0) == (b < 0)) : product;
}
