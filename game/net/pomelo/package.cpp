/*
 * Frames packages for the connection's byte stream and gathers them again from pieces of any size.
 * The header and body read so far stay in the object between calls, so one object must see one
 * stream, in order.
 */
#include "game/net/pomelo/package.h"

#include <cstring>

namespace pomelo {

std::string PackageProtocol::encode(PackageType type, std::string_view body) {
    if (body.size() > LongestBody) return {};
    std::string bytes;
    bytes.reserve(HEADER_LENGTH + body.size());
    bytes.push_back(static_cast<char>(type));
    // A body of 300 bytes gives the length bytes 0, 1 and 44.
    for (int shift : {16, 8, 0}) bytes.push_back(static_cast<char>(body.size() >> shift));
    bytes += body;
    return bytes;
}

bool PackageProtocol::take(std::string_view& bytes) {
    if (headerSize_ < HEADER_LENGTH) {
        std::size_t part = std::min(HEADER_LENGTH - headerSize_, bytes.size());
        std::memcpy(header_ + headerSize_, bytes.data(), part);
        headerSize_ += part;
        bytes.remove_prefix(part);
        if (headerSize_ < HEADER_LENGTH) return false;

        package_.type = static_cast<PackageType>(header_[0]);
        length_ = std::size_t{header_[1]} << 16 | std::size_t{header_[2]} << 8 | header_[3];
        // More than this is taken only as the bytes really come.
        constexpr std::size_t trusted = 128 * 1024;
        package_.body.reserve(std::min(length_, trusted));
    }

    // Takes no more than this package still lacks and leaves the rest for the next one. With a
    // length of 0 the package is whole at once.
    std::size_t part = std::min(length_ - package_.body.size(), bytes.size());
    package_.body.append(bytes.substr(0, part));
    bytes.remove_prefix(part);
    if (package_.body.size() < length_) return false;
    // decode() empties package_ right after this, so the next header starts with an empty body.
    headerSize_ = 0;
    return true;
}

}  // namespace pomelo
