/*
 * Tells how many heap bytes are allocated now; glibc counts mmapped blocks apart, hence the sum.
 */
#pragma once

#include <malloc.h>

#include <cstddef>

#if __has_feature(address_sanitizer)
extern "C" std::size_t __sanitizer_get_current_allocated_bytes();
inline std::size_t allocatedBytes() { return __sanitizer_get_current_allocated_bytes(); }
#else
inline std::size_t allocatedBytes() { return mallinfo2().uordblks + mallinfo2().hblkhd; }
#endif
