#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/json.h"

// Records, messages and table rows are plain structs with one list of their JSON keys, which both reads and
// writes them:
//
//   struct Gift : Record<Gift, Missing::Blank> {
//       int64_t id = 0;
//       Shared<Item> item;
//       Shared<KPlayer> sender;
//       int64_t time = 0;
//
//       void keys(Keys& key) { key("id", id)("item", item)("sender", sender)("time", time); }
//   };
//
//   Shared<Gift> gift = Gift::Parse(json);   Json json = gift->ToJson();
//
// Reading takes any JSON and never fails:
//
//   read as                     key absent     null     another type
//   number                      0              0        0, but a text of digits is its number
//   bool                        false          false    false
//   Str                         missing        missing  missing
//   List                        empty          missing  missing
//   Map                         empty          empty    empty
//   Json (an object, as it is)  empty          null     null
//   Shared record               none, or a blank one, as the record says

// Records are shared: a list may hold none, and some are told apart by identity.
template <class T>
using Shared = std::shared_ptr<T>;

// A text, list or map that may be missing. To its readers a missing one is empty; only JSON tells them apart.
template <class Content>
class Maybe : public Content {
public:
    Maybe() = default;
    Maybe(std::nullptr_t) {}
    Maybe(Content content) : Content(std::move(content)), given_(true) {}
    Maybe(std::initializer_list<typename Content::value_type> values) : Content(values), given_(true) {}
    template <class Text>
        requires(std::is_same_v<Content, std::string> && std::is_convertible_v<Text, std::string_view>)
    Maybe(const Text& text) : Content(std::string_view(text)), given_(true) {}

    bool missing() const { return !given_ && this->empty(); }

private:
    bool given_ = false;
};

using Str = Maybe<std::string>;
template <class T>
using List = Maybe<std::vector<T>>;
template <class Key, class T>
using Map = Maybe<std::map<Key, T>>;

// What a key does besides the rules above.
enum class When {
    Always,
    Present,   // an absent key leaves the value alone; a missing value is not written
    Filled,    // so does an empty one, which is not written either
    NotEmpty,  // read always, not written when empty
    Given,     // a list that is never missing: null reads as empty
    ReadOnly,  // never written
};

// The values a field can hold. Reading gets null for an absent key, and may take from its node.
void readValue(int32_t& value, Json* node);
void readValue(int64_t& value, Json* node);
void readValue(float& value, Json* node);
void readValue(double& value, Json* node);
void readValue(bool& value, Json* node);
void readValue(Str& value, Json* node);
void readValue(Json& value, Json* node);
Json writeValue(const Str& value);
inline Json writeValue(const Json& value) { return value; }
template <class T>
    requires std::is_arithmetic_v<T>
Json writeValue(T value) {
    return value;
}

// One pass over the keys of a record: from JSON into its fields or back.
class Keys {
public:
    template <class T>
    Keys& operator()(std::string_view name, T& value, When when = When::Always) {
        return visit(name, &value, when, [](void* field, Json* node) { readValue(*static_cast<T*>(field), node); },
                     [](const void* field) -> Json { return writeValue(*static_cast<const T*>(field)); });
    }
    // The keys of an object inside: key.in("geo")("country", country)("eu", eu);
    Keys in(std::string_view name);

    // In a reply: which of the following keys a failure carries. `onSuccess` holds from the start.
    Keys& always() { return skip_ = false, *this; }
    Keys& onSuccess() { return skip_ = failed_, *this; }
    Keys& onFailure() { return skip_ = !failed_, *this; }

    bool reading() const { return !target_; }

    static Keys reader(Json* source, bool failed = false) { return {source, nullptr, failed}; }
    static Keys writer(Json& target, bool failed = false) { return {nullptr, &target, failed}; }

private:
    Keys(Json* source, Json* target, bool failed);
    Keys& visit(std::string_view name, void* field, When when, void (*read)(void*, Json*),
                Json (*write)(const void*));
    Json* find(std::string_view name);

    Json::object_t* source_ = nullptr;
    Json* target_ = nullptr;
    std::size_t next_ = 0;  // members mostly come in the order of the list
    bool failed_ = false;
    bool skip_ = false;
};

// What a record is for an absent key, null and whatever is no object.
enum class Missing { None, Blank };

template <class T>
Shared<T> readRecord(Json* node) {
    const bool given = node && node->is_object();
    if (!given && T::missing == Missing::None) return nullptr;
    auto record = std::make_shared<T>();
    auto keys = Keys::reader(given ? node : nullptr);
    record->keys(keys);
    return record;
}

template <class T>
Json writeRecord(const T& record) {
    Json json = Json::object();
    auto keys = Keys::writer(json);
    const_cast<T&>(record).keys(keys);  // a writing pass only looks
    return json;
}

// The base of a record. Callers and patches know the two operations in both spellings.
template <class T, Missing whenMissing = Missing::None>
struct Record {
    static constexpr Missing missing = whenMissing;

    static Shared<T> Parse(Json node) { return readRecord<T>(&node); }
    static Shared<T> parse(Json node) { return readRecord<T>(&node); }
    Json ToJson() const { return writeRecord(static_cast<const T&>(*this)); }
    Json toJson() const { return ToJson(); }
};

template <class T>
    requires std::is_enum_v<T>
void readValue(T& value, Json* node) {
    int32_t number;
    readValue(number, node);
    value = static_cast<T>(number);
}
template <class T>
    requires std::is_enum_v<T>
Json writeValue(T value) {
    return static_cast<int32_t>(value);
}

template <class T>
void readValue(Shared<T>& value, Json* node) {
    value = readRecord<T>(node);
}
template <class T>
Json writeValue(const Shared<T>& value) {
    return value ? writeRecord(*value) : Json();
}

template <class T>
void readValue(List<T>& value, Json* node) {
    value = nullptr;
    if (!node) value = std::vector<T>();
    if (!node || !node->is_array()) return;
    value = std::vector<T>(node->size());
    for (std::size_t i = 0; i < node->size(); ++i) {
        if constexpr (std::is_same_v<T, Json>) value[i] = std::move((*node)[i]);
        else readValue(value[i], &(*node)[i]);
    }
}
template <class T>
Json writeValue(const List<T>& value) {
    if (value.missing()) return nullptr;
    Json json = Json::array();
    for (const T& element : value) json.push_back(writeValue(element));
    return json;
}

bool readNumber(std::string_view text, int32_t& value);  // false unless all of it is a number

// Of a map by numbers, members with another name are passed over.
template <class Key, class T>
void readValue(Map<Key, T>& value, Json* node) {
    value = std::map<Key, T>();
    if (!node || !node->is_object()) return;
    for (auto& [name, member] : node->template get_ref<Json::object_t&>()) {
        if constexpr (std::is_same_v<Key, int32_t>) {
            int32_t number;
            if (readNumber(name, number)) readValue(value[number], &member);
        } else {
            readValue(value[name], &member);
        }
    }
}
template <class Key, class T>
Json writeValue(const Map<Key, T>& value) {
    if (value.missing()) return nullptr;
    Json json = Json::object();
    for (const auto& [name, member] : value) {
        if constexpr (std::is_same_v<Key, int32_t>) json[std::to_string(name)] = writeValue(member);
        else json[name] = writeValue(member);
    }
    return json;
}

// One value by the same rules: as<int32_t>(member(config, "openIslandId")). Nothing there reads as null does.
template <class T>
T as(Json json) {
    T value;
    readValue(value, &json);
    return value;
}
