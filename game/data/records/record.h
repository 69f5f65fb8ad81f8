#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/base/json.h"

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

template <class Text, class Content>
concept TextFor = std::is_same_v<Content, std::string> && std::is_convertible_v<Text, std::string_view>;
template <class T>
concept Enumeration = std::is_enum_v<T>;

// A text, list or map that may be missing. To its readers a missing one is empty; only JSON tells them apart.
template <class Content>
class Maybe : public Content {
public:
    Maybe() = default;
    Maybe(std::nullptr_t) {}
    Maybe(Content content) : Content(std::move(content)), given_(true) {}
    Maybe(std::initializer_list<typename Content::value_type> values) : Content(values), given_(true) {}
    template <TextFor<Content> Text>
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
    Present,   // an absent key or null leaves the value alone; a missing value is not written
    Filled,    // so does an empty list, which is not written either
    NotEmpty,  // read always, not written when empty
    Given,     // a list that is never missing: null reads as empty, and none is written as empty
    ReadOnly,  // written only by the server: see whole_records.h
};

// A place in the JSON that is being read; an absent key is one too. Kept objects are taken out of JSON that
// is given away (`std::move`), and copied from any other.
class Source {
public:
    Source() = default;  // an absent key
    Source(const Json& json) : json_(const_cast<Json*>(&json)) {}
    Source(Json&& json) : json_(&json), takes_(true) {}

    bool absent() const { return !json_; }
    bool isArray() const;
    bool isObject() const;
    std::size_t size() const;
    Source operator[](std::size_t i) const;        // an element, or a member in its order
    const std::string& name(std::size_t i) const;  // of a member

    const Json* json() const { return json_; }
    Json take() const;

private:
    friend class Keys;
    Source(Json* json, bool takes) : json_(json), takes_(takes) {}
    Json* json_ = nullptr;
    bool takes_ = false;
};

// The values that a field can hold.
void readValue(int32_t& value, Source source);
void readValue(int64_t& value, Source source);
void readValue(float& value, Source source);
void readValue(double& value, Source source);
void readValue(bool& value, Source source);
void readValue(Str& value, Source source);
void readValue(Json& value, Source source);
Json writeValue(int64_t value);
Json writeValue(double value);
Json writeValue(const Str& value);
Json writeValue(const Json& value);
inline Json writeValue(int32_t value) { return writeValue(int64_t{value}); }
inline Json writeValue(float value) { return writeValue(double{value}); }
Json writeValue(bool value);

// One pass over the keys of a record: from JSON into its fields, or back.
class Keys {
public:
    template <class T>
    Keys& operator()(std::string_view name, T& value, When when = When::Always) {
        return visit(
            name, &value, when,
            [](void* field, Source source) { readValue(*static_cast<T*>(field), source); },
            [](const void* field) -> Json { return writeValue(*static_cast<const T*>(field)); });
    }
    // The keys of an object inside: key.in("geo")("country", country)("eu", eu);
    Keys in(std::string_view name, When when = When::Always);

    // In a reply: which of the following keys a failure carries. `onSuccess` holds from the start.
    Keys& always() { return skip_ = false, *this; }
    Keys& onSuccess() { return skip_ = failed_, *this; }
    Keys& onFailure() { return skip_ = !failed_, *this; }

    bool reading() const { return !target_; }
    Source operator[](std::string_view name) { return skip_ ? Source() : find(name); }  // for reading by hand

    explicit Keys(Source source, bool failed = false) : source_(source), failed_(failed), skip_(failed) {}
    static Keys writer(Json& target, bool failed = false);

private:
    Keys& visit(std::string_view name, void* field, When when, void (*read)(void*, Source),
                Json (*write)(const void*));
    Source find(std::string_view name);

    Source source_;
    Json* target_ = nullptr;
    std::size_t next_ = 0;  // members mostly come in the order of the list
    bool failed_ = false;
    bool skip_ = false;
};

// What a record is for an absent key, null and whatever is no object.
enum class Missing { None, Blank };

template <class T>
Shared<T> readRecord(Source source) {
    if (!source.isObject() && T::missing == Missing::None) return nullptr;
    auto record = std::make_shared<T>();
    Keys keys(source);
    record->keys(keys);
    return record;
}

template <class T>
Json writeRecord(const T& record) {
    Json json;
    auto keys = Keys::writer(json);
    const_cast<T&>(record).keys(keys);  // a writing pass only looks
    return json;
}

// The base of a record. Callers and patches know the two operations in both spellings.
template <class T, Missing whenMissing = Missing::None>
struct Record {
    static constexpr Missing missing = whenMissing;

    static Shared<T> Parse(Source source) { return readRecord<T>(source); }
    static Shared<T> parse(Source source) { return readRecord<T>(source); }
    Json ToJson() const { return writeRecord(static_cast<const T&>(*this)); }
    Json toJson() const { return ToJson(); }
};

// One value by the same rules: as<int32_t>(member(config, "openIslandId")). Nothing there reads as null does.
template <class T>
T as(Source source) {
    T value{};
    readValue(value, source);
    return value;
}

template <Enumeration T>
void readValue(T& value, Source source) {
    value = static_cast<T>(as<int32_t>(source));
}
template <Enumeration T>
Json writeValue(T value) {
    return writeValue(static_cast<int64_t>(value));
}

template <class T>
void readValue(Shared<T>& value, Source source) {
    value = readRecord<T>(source);
}
template <class T>
Json writeValue(const Shared<T>& value) {
    return value ? writeRecord(*value) : Json();
}

void addElement(Json& array, Json value);  // makes an array of null
void addMember(Json& object, std::string name, Json value);
bool readNumber(std::string_view text, int32_t& value);  // false unless all of it is a number

template <class T>
void readValue(List<T>& value, Source source) {
    value = nullptr;
    if (source.absent() || source.isArray()) value = std::vector<T>(source.size());
    for (std::size_t i = 0; i < value.size(); ++i) {
        if constexpr (std::is_same_v<T, Json>) value[i] = source[i].take();  // as it is, unlike a kept object
        else readValue(value[i], source[i]);
    }
}
template <class T>
Json writeValue(const List<T>& value) {
    Json json = value.missing() ? Json() : Json::array();
    for (const T& element : value) addElement(json, writeValue(element));
    return json;
}

// Of a map by numbers, members with another name are passed over.
template <class Key, class T>
void readValue(Map<Key, T>& value, Source source) {
    value = std::map<Key, T>();
    for (std::size_t i = 0; source.isObject() && i < source.size(); ++i) {
        if constexpr (std::is_same_v<Key, int32_t>) {
            int32_t number;
            if (readNumber(source.name(i), number)) readValue(value[number], source[i]);
        } else {
            readValue(value[source.name(i)], source[i]);
        }
    }
}
template <class Key, class T>
Json writeValue(const Map<Key, T>& value) {
    Json json = value.missing() ? Json() : Json::object();
    for (const auto& [name, member] : value) {
        if constexpr (std::is_same_v<Key, int32_t>) addMember(json, std::to_string(name), writeValue(member));
        else addMember(json, name, writeValue(member));
    }
    return json;
}
