#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace pomelo {

// Appends values in the form that messages have on the wire.
class Encoder {
public:
    std::string out;

    void byte(std::uint8_t value) { out.push_back(static_cast<char>(value)); }
    void uInt16(std::uint16_t value);  // big-endian
    void varint(std::uint32_t value);  // 7 bits a byte, the lowest first
    void zigzag(std::int32_t value);   // a varint that is short for small negative numbers, too
    void float32(float value);         // little-endian
    void float64(double value);
    void text(std::string_view value);  // its byte count, then its bytes
};

// Reads them again. A read past the end gives zero or nothing and makes `ok` false for good.
class Decoder {
public:
    explicit Decoder(std::string_view bytes) : rest_(bytes) {}

    bool ok() const { return ok_; }
    bool atEnd() const { return !ok_ || rest_.empty(); }
    void fail() { ok_ = false; }
    std::string_view rest() const { return rest_; }

    std::uint8_t byte();
    std::uint16_t uInt16();
    std::uint32_t varint();
    std::int32_t zigzag();
    float float32();
    double float64();
    std::string_view text() { return bytes(varint()); }
    std::string_view bytes(std::size_t count);

private:
    std::string_view rest_;
    bool ok_ = true;
};

}  // namespace pomelo
