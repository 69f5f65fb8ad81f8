/*
 * Turns numbers and text into the bytes of a message and back. Every read goes through `bytes`,
 * which alone moves forward and checks the length, so a caller can read a whole message and ask
 * `ok` once at the end.
 */
#include "game/net/pomelo/wire.h"

#include <bit>

namespace pomelo {

namespace {

template <class T>
void appendLittleEndian(std::string& out, T value) {
    for (std::size_t i = 0; i < sizeof(T); ++i) out.push_back(static_cast<char>(value >> (8 * i)));
}

template <class T>
T littleEndian(std::string_view bytes) {
    T value = 0;
    for (std::size_t i = 0; i < bytes.size(); ++i) value |= T{static_cast<std::uint8_t>(bytes[i])} << (8 * i);
    return value;
}

}  // namespace

void Encoder::uInt16(std::uint16_t value) {
    byte(static_cast<std::uint8_t>(value >> 8));
    byte(static_cast<std::uint8_t>(value));
}

void Encoder::varint(std::uint32_t value) {
    // The top bit says that more bytes follow: 300 becomes 0xAC 0x02.
    for (; value > 0x7F; value >>= 7) byte(static_cast<std::uint8_t>(value | 0x80));
    byte(static_cast<std::uint8_t>(value));
}

void Encoder::zigzag(std::int32_t value) {
    // The right shift spreads the sign over all bits, so 0, -1, 1, -2 become 0, 1, 2, 3.
    varint((static_cast<std::uint32_t>(value) << 1) ^ static_cast<std::uint32_t>(value >> 31));
}

void Encoder::float32(float value) { appendLittleEndian(out, std::bit_cast<std::uint32_t>(value)); }
void Encoder::float64(double value) { appendLittleEndian(out, std::bit_cast<std::uint64_t>(value)); }

void Encoder::text(std::string_view value) {
    varint(static_cast<std::uint32_t>(value.size()));
    out += value;
}

std::string_view Decoder::bytes(std::size_t count) {
    // After one failure nothing more is taken, even if a shorter read would still fit.
    if (!ok_ || count > rest_.size()) {
        ok_ = false;
        return {};
    }
    std::string_view taken = rest_.substr(0, count);
    rest_.remove_prefix(count);
    return taken;
}

std::uint8_t Decoder::byte() {
    std::string_view taken = bytes(1);
    return taken.empty() ? 0 : static_cast<std::uint8_t>(taken[0]);
}

std::uint16_t Decoder::uInt16() {
    // Read in a statement of its own, since C++ doesn't fix which operand of `|` is evaluated
    // first.
    std::uint16_t high = byte();
    return static_cast<std::uint16_t>(high << 8 | byte());
}

std::uint32_t Decoder::varint() {
    std::uint32_t value = 0;
    // Five bytes at most. Past the end `byte` gives 0, which ends the loop.
    for (int shift = 0; shift < 35; shift += 7) {
        std::uint8_t next = byte();
        value |= std::uint32_t{next & 0x7Fu} << shift;
        if (next < 0x80) return value;
    }
    ok_ = false;  // longer than any 32-bit number
    return 0;
}

std::int32_t Decoder::zigzag() {
    std::uint32_t value = varint();
    // An odd value flips all bits: 3 becomes 1, then -2.
    return static_cast<std::int32_t>((value >> 1) ^ (0 - (value & 1)));
}

float Decoder::float32() { return std::bit_cast<float>(littleEndian<std::uint32_t>(bytes(4))); }
double Decoder::float64() { return std::bit_cast<double>(littleEndian<std::uint64_t>(bytes(8))); }

}  // namespace pomelo
