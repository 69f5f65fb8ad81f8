#include "game/data/records/record.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <limits>

namespace {

template <class Integer>
Integer clampTo(int64_t number) {
    constexpr int64_t lowest = std::numeric_limits<Integer>::min();
    constexpr int64_t highest = std::numeric_limits<Integer>::max();
    return static_cast<Integer>(std::min(std::max(number, lowest), highest));
}

int64_t wholePart(double number) {
    constexpr double limit = 9223372036854775808.0;  // 2^63
    if (std::isnan(number)) return 0;
    if (number >= limit) return std::numeric_limits<int64_t>::max();
    if (number < -limit) return std::numeric_limits<int64_t>::min();
    return static_cast<int64_t>(number);
}

template <class Number>
bool readText(std::string_view text, Number& number) {
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    return error == std::errc() && end == text.data() + text.size();
}

double realOf(const Json* node) {
    if (!node) return 0;
    if (node->is_number()) return node->get<double>();
    double number = 0;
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
            return readText(text, number) ? number : wholePart(realOf(node));
        }
        default: return 0;
    }
}

bool isEmpty(const Json& json) {
    return json.is_string() ? json.get_ref<const std::string&>().empty() : json.empty();
}

}  // namespace

void readValue(int32_t& value, Json* node) { value = clampTo<int32_t>(integerOf(node)); }
void readValue(int64_t& value, Json* node) { value = integerOf(node); }
void readValue(float& value, Json* node) { value = static_cast<float>(realOf(node)); }
void readValue(double& value, Json* node) { value = realOf(node); }
void readValue(bool& value, Json* node) { value = node && node->is_boolean() && node->get<bool>(); }

void readValue(Str& value, Json* node) {
    value = nullptr;
    if (node && node->is_string()) value = std::move(node->get_ref<std::string&>());
}

void readValue(Json& value, Json* node) {
    value = nullptr;
    if (!node) value = Json::object();
    else if (node->is_object()) value = std::move(*node);
}

Json writeValue(const Str& value) { return value.missing() ? Json() : Json(std::string(value)); }

bool readNumber(std::string_view text, int32_t& value) { return readText(text, value); }

Keys::Keys(Json* source, Json* target, bool failed) : target_(target), failed_(failed), skip_(failed) {
    if (source && source->is_object()) source_ = source->get_ptr<Json::object_t*>();
}

Keys Keys::in(std::string_view name) {
    Keys inner(target_ ? nullptr : find(name), nullptr, failed_);
    inner.skip_ = skip_;
    if (target_ && !skip_) {
        Json& object = (*target_)[std::string(name)];
        if (object.is_null()) object = Json::object();
        inner.target_ = &object;
    }
    return inner;
}

Json* Keys::find(std::string_view name) {
    if (!source_) return nullptr;
    const std::size_t size = source_->size();
    for (std::size_t step = 0; step < size; ++step) {
        const std::size_t i = next_ + step < size ? next_ + step : next_ + step - size;
        auto& [key, value] = source_->begin()[i];
        if (key != name) continue;
        next_ = i + 1;
        return &value;
    }
    return nullptr;
}

Keys& Keys::visit(std::string_view name, void* field, When when, void (*read)(void*, Json*),
                  Json (*write)(const void*)) {
    if (skip_) return *this;
    if (target_) {
        if (when == When::ReadOnly) return *this;
        Json value = write(field);
        const bool left = when == When::Present ? value.is_null()
                                                : (when == When::Filled || when == When::NotEmpty) && isEmpty(value);
        if (!left) (*target_)[std::string(name)] = std::move(value);
        return *this;
    }
    Json* node = find(name);
    if (when == When::Present && !node) return *this;
    if (when == When::Filled && (!node || isEmpty(*node))) return *this;
    if (when == When::Given && node && !node->is_array()) node = nullptr;
    read(field, node);
    return *this;
}
