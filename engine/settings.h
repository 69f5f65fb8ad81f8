#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "engine/files.h"
#include "engine/json.h"

// A store of small values in one JSON file: an int, a float or a text by key. Written at the end of a frame in
// which something changed, and at once by save(). A file that doesn't read counts as empty.
class SettingsStore {
public:
    explicit SettingsStore(Files::Path file, bool onlyForUser = false);
    ~SettingsStore();

    bool has(std::string_view key) const;
    std::int32_t getInt(std::string_view key, std::int32_t fallback = 0) const;
    float getFloat(std::string_view key, float fallback = 0) const;
    std::string getString(std::string_view key, std::string_view fallback = {}) const;
    void set(std::string_view key, Json value);
    void remove(std::string_view key);
    void clear();
    bool save();

private:
    Files::Path file_;
    bool onlyForUser_;
    Json values_;
    bool changed_ = false;
};

// The program's options: defaults of assets/settings.json, then the settings file of the data folder, then
// flags. Addresses, ports, ids and keys of outside services are read here, never written in the code.
namespace Options {
void load(int argc, char** argv);
const Json& get(std::string_view key);  // "server.host"; null when unknown
std::string text(std::string_view key);
std::int64_t number(std::string_view key);
bool flag(std::string_view key);
void set(std::string_view key, Json value);
}  // namespace Options
