/*
 * Finds a component's declared fields and actions by name, and turns the text of a template's
 * attributes into values. The readers report failure by returning false and then leave the value
 * as it was, so a default survives a bad text. Fields without a target are answered by one shared
 * hidden node.
 */
#include "engine/world/fields.h"

#include <cctype>
#include <charconv>
#include <cmath>
#include <set>
#include <span>

#include "engine/base/log.h"

namespace {

// Reads the numbers of a text, as many as there are; none when there is anything else in it, or too many.
std::span<const float> readNumbers(std::string_view text, std::span<float> room) {
    std::size_t count = 0;
    const char *at = text.data(), *end = at + text.size();
    while (true) {
        while (at != end && std::isspace(static_cast<unsigned char>(*at))) ++at;
        if (at == end) return room.first(count);
        // Another number follows although the room is full: "1 2 3" is no Vec2.
        if (count == room.size()) return {};
        auto [next, error] = std::from_chars(at, end, room[count++]);
        // from_chars also accepts "inf" and "nan", which are refused here.
        if (error != std::errc() || !std::isfinite(room[count - 1])) return {};
        at = next;
    }
}

template <class T>
bool readInteger(std::string_view text, T& value) {
    T read{};
    const char* textEnd = text.data() + text.size();
    auto [end, error] = std::from_chars(text.data(), textEnd, read);
    // The whole text must be the number, so "12px" and " 12" both fail.
    if (error != std::errc() || end != textEnd) return false;
    value = read;
    return true;
}

}  // namespace

Binding* Binding::find(const Component& component, std::string_view name, Kind kind) {
    for (Binding* b = first(component); b; b = b->next())
        if (b->kind() == kind && b->name() == name) return b;
    return nullptr;
}

// Climbs from the object to the root and stops at the first living component with a call of that
// name.
bool callAction(const Object& from, std::string_view name) {
    for (const Object* o = &from; o; o = o->parent())
        for (auto& component : o->components())
            if (component->isAlive())
                if (Binding* found = Binding::find(*component, name, Binding::Kind::Call)) {
                    found->call();
                    // Leaves at once, since the action may have changed the lists being walked.
                    return true;
                }
    return false;
}

Object& standInNode(std::string_view field) {
    static std::set<std::string, std::less<>> told;
    // Each name is logged once, however many components miss it or however often they ask.
    if (!field.empty() && told.emplace(field).second) logWarning("The field '{}' has no such node.", field);

    static Ref<Object> node;
    // Made on first use, and again whenever the reference has become empty.
    if (!node) {
        node = Object::create("StandIn");
        node->hideForGood();
        node->keepAcrossScenes();
    }
    return *node;
}

bool readSetting(std::string_view text, bool& value) {
    if (text != "true" && text != "false") return false;
    value = text == "true";
    return true;
}

bool readSetting(std::string_view text, int& value) { return readInteger(text, value); }
bool readSetting(std::string_view text, std::int64_t& value) { return readInteger(text, value); }

bool readSetting(std::string_view text, std::string& value) {
    value = text;
    return true;
}

bool readSetting(std::string_view text, float& value) {
    float room[1];
    auto n = readNumbers(text, room);
    if (n.size() == 1) value = n[0];
    return n.size() == 1;
}

bool readSetting(std::string_view text, Vec2& value) {
    float room[2];
    auto n = readNumbers(text, room);
    // With one number front and back are the same, so "8" gives (8, 8) and "3 4" gives (3, 4).
    if (!n.empty()) value = {n.front(), n.back()};
    return !n.empty();
}

bool readSetting(std::string_view text, Vec3& value) {
    float room[3];
    auto n = readNumbers(text, room);
    // One number fills all three parts; two are refused.
    if (n.size() == 1) value = Vec3(n[0]);
    if (n.size() == 3) value = {n[0], n[1], n[2]};
    return n.size() == 1 || n.size() == 3;
}

bool readSetting(std::string_view text, Rect& value) {
    float room[4];
    auto n = readNumbers(text, room);
    if (n.size() == 4) value = Rect::at({n[0], n[1]}, {n[2], n[3]});
    return n.size() == 4;
}

bool readSetting(std::string_view text, Color& value) {
    auto read = Color::read(text);
    if (read) value = *read;
    return read.has_value();
}
