#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

// The inner workings of the patcher. They have no symbols, so that no script can patch them.
namespace [[gnu::visibility("hidden")]] Patching {

// What a parameter or result is to the script.
enum class Kind {
    Void,
    Bool,
    Int32,
    UInt32,
    Int64,
    UInt64,
    Float,
    Double,
    Text,
    View,
    CText,
    Flow,
    Handle,
    Unknown
};
Kind kindOf(const std::string& writtenType);

// A method as a script or the symbol table writes it.
struct Signature {
    std::string name;  // "IslandShop::Price"
    std::vector<std::string> parameters;
    bool isConst = false;
    std::string result;
    bool isStatic = false;

    bool matches(const Signature& other) const;  // however its types are spelled
};

// Reads "static int64 IslandShop::Price(int, bool) const"; symbols have the same form without a result.
std::optional<Signature> parseSignature(std::string_view text, bool withResult);

}  // namespace gnu::visibility("hidden")]]Patching
