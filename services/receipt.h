#pragma once

#include <fmt/format.h>
#include <fmt/ranges.h>
#include <openssl/hmac.h>

#include <span>
#include <string>
#include <string_view>

// The signature under the data of a purchase: the billing service writes it, and the server checks it.
inline std::string signReceipt(std::string_view purchaseData, std::string_view key) {
    unsigned char digest[EVP_MAX_MD_SIZE];
    unsigned int length = 0;
    HMAC(EVP_sha256(), key.data(), static_cast<int>(key.size()),
         reinterpret_cast<const unsigned char*>(purchaseData.data()), purchaseData.size(), digest, &length);
    return fmt::format("{:02x}", fmt::join(std::span(digest, length), ""));
}
