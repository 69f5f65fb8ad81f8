/*
 * Cuts written C++ signatures into parts and sorts their types into kinds. parseSignature keeps
 * each type as it was written; the spelling is evened out later, when matches compares two
 * signatures or kindOf looks a type up, both through canonical. Nothing is shared between calls
 * but a constant table.
 */
#include "game/app/patch/signature.h"

#include <algorithm>
#include <cstring>
#include <utility>

namespace Patching {
namespace {

// The search goes on behind the inserted text, so a replacement is not itself searched again.
void replaceAll(std::string& text, std::string_view from, std::string_view to) {
    for (std::size_t at = 0; (at = text.find(from, at)) != text.npos; at += to.size())
        text.replace(at, from.size(), to);
}

// One spelling for a type, however the header or the symbol table writes it: const behind, no spaces.
std::string canonical(std::string type) {
    // The order counts: uint32_t contains int32_t and would otherwise end as "uint", and int64_t
    // would end as "long_t" if int64 went first. "std::uint64_t" thus becomes "uint64_t" and then
    // "unsigned long".
    for (auto [shortName, full] : std::initializer_list<std::pair<std::string_view, std::string_view>>{
             {"std::__cxx11::basic_string<char, std::char_traits<char>, std::allocator<char> >",
              "std::string"},
             {"std::basic_string_view<char, std::char_traits<char> >", "std::string_view"},
             {"std::shared_ptr<", "Shared<"},
             {"std::int", "int"},
             {"std::uint", "uint"},
             {"uint32_t", "unsigned int"},
             {"uint64_t", "unsigned long"},
             {"int32_t", "int"},
             {"int64_t", "long"},
             {"int64", "long"},
             {"int32", "int"}})
        replaceAll(type, shortName, full);
    while (!type.empty() && type.front() == ' ') type.erase(0, 1);
    while (!type.empty() && type.back() == ' ') type.pop_back();
    for (auto word : {"enum ", "struct ", "class "})
        if (type.starts_with(word)) type.erase(0, std::strlen(word));
    // The signs behind the type are set aside so that const can move next to the bare type: "const
    // std::string &" ends as "std::string-const&".
    std::string sigils;
    while (!type.empty() && (type.back() == '&' || type.back() == '*' || type.back() == ' ')) {
        if (type.back() != ' ') sigils.insert(0, 1, type.back());
        type.pop_back();
    }
    if (type.starts_with("const ")) type = type.substr(6) + " const";
    // Hyphens keep these words apart when the spaces go. "unsigned long" has no such step and ends
    // as "unsignedlong", the form that the table in kindOf uses.
    replaceAll(type, "unsigned int", "unsigned-int");
    replaceAll(type, " const", "-const");
    std::erase(type, ' ');
    return type + sigils;
}

// Only a comma outside of <> and () ends a part: "std::map<int, bool>, int" gives two. The second
// keeps its leading space, which canonical trims.
std::vector<std::string> splitParameters(std::string_view list) {
    std::vector<std::string> parts;
    int depth = 0;
    std::string part;
    for (char c : list) {
        if (c == '<' || c == '(') ++depth;
        if (c == '>' || c == ')') --depth;
        if (c == ',' && depth == 0) parts.push_back(std::exchange(part, {}));
        else part += c;
    }
    // An empty or blank list gives no parameters rather than one without a name.
    if (part.find_first_not_of(' ') != part.npos) parts.push_back(part);
    return parts;
}

}  // namespace

Kind kindOf(const std::string& written) {
    // Asked of the text as written, because canonical strips the word and the bare name would pass
    // for a handle.
    if (written.find("enum ") != written.npos) return Kind::Int32;
    const std::string type = canonical(written);
    static const std::pair<std::string_view, Kind> known[] = {
        {"void", Kind::Void},
        {"bool", Kind::Bool},
        {"int", Kind::Int32},
        {"unsigned-int", Kind::UInt32},
        {"long", Kind::Int64},
        {"unsignedlong", Kind::UInt64},
        {"float", Kind::Float},
        {"double", Kind::Double},
        {"std::string", Kind::Text},
        {"std::string-const&", Kind::Text},
        {"std::string_view", Kind::View},
        {"char-const*", Kind::CText},
    };
    for (auto& [name, kind] : known)
        if (type == name) return kind;
    // A reference to a flow doesn't end in '>' and becomes a handle.
    if (type.starts_with("Flow<") && type.back() == '>') return Kind::Flow;
    // These pass in registers of their own kind, which a handle can't stand for.
    for (auto plain : {"glm::vec", "Vec2", "Vec3", "Color", "Rect", "char", "short", "unsignedchar"})
        if (type.starts_with(plain) && type.back() != '&' && type.back() != '*') return Kind::Unknown;
    return Kind::Handle;
}

// Result and isStatic are not compared, as a signature parsed without a result has neither.
bool Signature::matches(const Signature& other) const {
    return name == other.name && isConst == other.isConst &&
           std::ranges::equal(parameters, other.parameters, {}, canonical, canonical);
}

std::optional<Signature> parseSignature(std::string_view text, bool withResult) {
    const auto open = text.find('('), close = text.rfind(')');
    if (open == text.npos || close == text.npos || close < open) return {};
    Signature s;
    std::string_view head = text.substr(0, open);
    if (withResult) {
        if (head.starts_with("static ")) {
            s.isStatic = true;
            head.remove_prefix(7);
        }
        const auto space = head.rfind(' ');
        if (space == head.npos) return {};
        s.result = head.substr(0, space);
        head.remove_prefix(space + 1);
        // A sign written against the name belongs to the result: "Item &Shop::Find" gives "Item&"
        // and "Shop::Find".
        while (!head.empty() && (head.front() == '&' || head.front() == '*')) {
            s.result += head.front();
            head.remove_prefix(1);
        }
    }
    s.name = head.substr(0, head.find("[abi:"));  // a tag of methods that give a text
    s.parameters = splitParameters(text.substr(open + 1, close - open - 1));
    // Looks only behind the last bracket, so a const parameter doesn't make the method const.
    s.isConst = text.substr(close).find("const") != text.npos;
    return s;
}

}  // namespace Patching
