/*
 * Moves values between JSON and the fields of records. Keys::visit handles each listed key:
 * writing, it converts the field and lets When decide whether the member is stored; reading, it
 * finds the member and hands it to a readValue, which turns unfitting input into a default. Keys
 * and Source only point into the caller's JSON, so that must outlive the pass.
 */
#include "game/data/records/record.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <limits>

#include "game/data/records/whole_records.h"

namespace {

template <class Integer>
Integer clampTo(int64_t number) {
    // The bounds are 64 bits wide so that clamping comes before narrowing: as an int32_t,
    // 3000000000 becomes 2147483647 instead of wrapping.
    constexpr int64_t lowest = std::numeric_limits<Integer>::min();
    constexpr int64_t highest = std::numeric_limits<Integer>::max();
    return static_cast<Integer>(std::min(std::max(number, lowest), highest));
}

int64_t wholePart(double number) {
    // Casting a double outside the range of int64_t is undefined, so both ends are tested first.
    // 2^63 is already too large, but -2^63 still fits, hence >= above and < below.
    constexpr double limit = 9223372036854775808.0;  // 2^63
    if (std::isnan(number)) return 0;
    if (number >= limit) return std::numeric_limits<int64_t>::max();
    if (number < -limit) return std::numeric_limits<int64_t>::min();
    return static_cast<int64_t>(number);
}

template <class Number>
bool readText(std::string_view text, Number& number) {
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    // The whole text has to match: "12" passes, "12a" doesn't. The latter has still set number to
    // 12, so look at the result before using it.
    return error == std::errc() && end == text.data() + text.size();
}

double realOf(const Json* node) {
    if (!node) return 0;
    if (node->is_number()) return node->get<double>();
    double number = 0;
    // from_chars also accepts "inf" and "nan" for a double; these end as 0.
    if (node->is_string() && readText(node->get_ref<const std::string&>(), number) && std::isfinite(number)) {
        return number;
    }
    return 0;
}

int64_t integerOf(const Json* node) {
    if (!node) return 0;
    switch (node->type()) {
        case Json::value_t::number_integer: return *node->get_ptr<const Json::number_integer_t*>();
        case Json::value_t::number_unsigned:
            return static_cast<int64_t>(std::min<uint64_t>(*node->get_ptr<const Json::number_unsigned_t*>(),
                                                           std::numeric_limits<int64_t>::max()));
        case Json::value_t::number_float: return wholePart(*node->get_ptr<const Json::number_float_t*>());
        case Json::value_t::string: {
            const std::string& text = node->get_ref<const std::string&>();
            int64_t number = 0;
            // Tried as an integer first, since a double would lose digits of large numbers. The
            // fallback reads "2.7" as 2 and clamps digits that overflow int64_t.
            return readText(text, number) ? number : wholePart(realOf(node));
        }
        default: return 0;
    }
}

bool isEmpty(const Json& json) {
    // empty() of a JSON string is false even for "", so texts are asked directly. Null is empty; 0
    // and false are not.
    return json.is_string() ? json.get_ref<const std::string&>().empty() : json.empty();
}

bool leavesAlone(Source source, When when) {
    if (when == When::Present) return source.absent() || source.json()->is_null();
    return when == When::Filled && (source.absent() || isEmpty(*source.json()));
}

Json::object_t& membersOf(Json& json) { return json.get_ref<Json::object_t&>(); }

}  // namespace

bool Source::isArray() const { return json_ && json_->is_array(); }
bool Source::isObject() const { return json_ && json_->is_object(); }
std::size_t Source::size() const { return json_ ? json_->size() : 0; }
const std::string& Source::name(std::size_t i) const { return membersOf(*json_).begin()[i].first; }
Source Source::operator[](std::size_t i) const {
    // Needs an array or object and an i below size(). The child inherits takes_, so giving away
    // the root gives away all that is inside.
    Json& found = isArray() ? json_->get_ref<Json::array_t&>()[i] : membersOf(*json_).begin()[i].second;
    return {&found, takes_};
}
Json Source::take() const {
    if (!json_) return nullptr;
    // Moving leaves null behind, so a node that is given away can be taken only once.
    return takes_ ? std::move(*json_) : *json_;
}

void readValue(int32_t& value, Source source) { value = clampTo<int32_t>(integerOf(source.json())); }
void readValue(int64_t& value, Source source) { value = integerOf(source.json()); }
void readValue(float& value, Source source) { value = static_cast<float>(realOf(source.json())); }
void readValue(double& value, Source source) { value = realOf(source.json()); }

void readValue(bool& value, Source source) {
    value = !source.absent() && source.json()->is_boolean() && source.json()->get<bool>();
}

void readValue(Str& value, Source source) {
    value = nullptr;
    if (!source.absent() && source.json()->is_string()) value = source.json()->get_ref<const std::string&>();
}

void readValue(Json& value, Source source) {
    value = nullptr;
    if (source.absent()) value = Json::object();
    else if (source.isObject()) value = source.take();
}

Json writeValue(int64_t value) { return value; }
Json writeValue(double value) { return value; }
Json writeValue(bool value) { return value; }
Json writeValue(const Str& value) {
    return value.missing() ? Json() : Json(static_cast<const std::string&>(value));
}
Json writeValue(const Json& value) { return value; }

void addElement(Json& array, Json value) { array.push_back(std::move(value)); }
void addMember(Json& object, std::string name, Json value) { object[std::move(name)] = std::move(value); }

bool readNumber(std::string_view text, int32_t& value) { return readText(text, value); }

Keys Keys::writer(Json& target, bool failed) {
    Keys keys({}, failed);
    // An object that is already there keeps its members, so the same inner object can be entered
    // again to add more keys.
    if (!target.is_object()) target = Json::object();
    keys.target_ = &target;
    return keys;
}

Keys Keys::in(std::string_view name, When when) {
    // A skipped pass gets the outer object as a stand-by target, because indexing by name would
    // create the member; skip_ then keeps visit from writing into it.
    Keys inner = target_ ? writer(skip_ ? *target_ : (*target_)[std::string(name)]) : Keys(find(name));
    inner.failed_ = failed_;
    // Under Present, an inner object that is absent or of another type skips its keys and leaves
    // their fields alone. Under Always the keys are still visited and read as absent.
    inner.skip_ =
        skip_ || (reading() && leavesAlone(inner.source_.isObject() ? inner.source_ : Source(), when));
    return inner;
}

Source Keys::find(std::string_view name) {
    if (!source_.isObject()) return {};
    auto& members = membersOf(*source_.json_);
    // The search resumes behind the last hit and goes round at most once. Keys asked for in the
    // order of the JSON thus match at the first comparison, and other orders still work.
    for (std::size_t left = members.size(); left > 0; --left) {
        if (next_ >= members.size()) next_ = 0;
        auto& [key, value] = members.begin()[next_++];
        if (key == name) return {&value, source_.takes_};
    }
    return {};
}

// The field comes as void* with its two converters, so this one body serves all field types.
Keys& Keys::visit(std::string_view name, void* field, When when, void (*read)(void*, Source),
                  Json (*write)(const void*)) {
    if (skip_) return *this;
    if (target_) {
        if (when == When::ReadOnly && !WholeRecords::wanted()) return *this;
        Json value = write(field);
        if (when == When::ReadOnly && (value == 0 || isEmpty(value))) return *this;
        if (when == When::Given && value.is_null()) value = Json::array();
        // Present drops only null, so a list that is given but empty is still written as [];
        // Filled and NotEmpty drop that too. A 0 is written under all three.
        const bool leftOut = when == When::Present
                                 ? value.is_null()
                                 : (when == When::Filled || when == When::NotEmpty) && isEmpty(value);
        if (!leftOut) (*target_)[std::string(name)] = std::move(value);
        return *this;
    }
    Source source = find(name);
    if (leavesAlone(source, when)) return *this;
    // Null or another type would make the list missing; an absent source makes it empty.
    if (when == When::Given && !source.isArray()) source = {};
    read(field, source);
    return *this;
}
