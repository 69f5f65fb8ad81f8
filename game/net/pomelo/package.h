#pragma once

#include <algorithm>
#include <cstdint>
#include <string>
#include <string_view>
#include <utility>

namespace pomelo {

enum PackageType : std::uint8_t {
    PKG_HANDSHAKE = 1,
    PKG_HANDSHAKE_ACK = 2,
    PKG_HEARTBEAT = 3,
    PKG_DATA = 4,  // one message
    PKG_KICK = 5,
};

struct Package {
    PackageType type{};
    std::string body;
};

// Everything on the connection is a row of packages: one byte of type, three bytes of length with the highest
// first, and the body.
class PackageProtocol {
public:
    static constexpr std::size_t HEADER_LENGTH = 4;
    static constexpr std::size_t LongestBody = 0xFFFFFF;

    static std::string encode(PackageType type,
                              std::string_view body = {});  // empty when the body is too long

    // Takes the next bytes of the stream, cut anywhere, and hands on each package that they complete.
    template <class Receiver>
    void decode(std::string_view bytes, Receiver&& receive) {
        while (!bytes.empty())
            if (take(bytes)) receive(std::exchange(package_, {}));
    }

private:
    bool take(std::string_view& bytes);  // true when the package is whole

    std::uint8_t header_[HEADER_LENGTH];
    std::size_t headerSize_ = 0;
    std::size_t length_ = 0;
    Package package_;
};

}  // namespace pomelo
