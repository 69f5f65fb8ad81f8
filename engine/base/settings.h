#pragma once

#include <cstdint>
#include <future>
#include <map>
#include <string>
#include <string_view>

#include "engine/base/files.h"
#include "engine/base/json.h"

// A store of small values in one JSON file: an int, a float or a text by key. Written after a frame in which
// something changed, aside, and at once by save(). A file that doesn't read is put aside.
class SettingsStore {
public:
    explicit SettingsStore(Files::Path file);
    ~SettingsStore();
    SettingsStore(const SettingsStore&) = delete;

    bool has(std::string_view key) const;
    std::int32_t getInt(std::string_view key, std::int32_t fallback = 0) const;
    float getFloat(std::string_view key, float fallback = 0) const;
    std::string getString(std::string_view key, std::string_view fallback = {}) const;
    void set(std::string_view key, Json value);
    void remove(std::string_view key);
    void clear();
    bool save();

    // For App: all stores
    static void writeChanged();
    static void saveAll();

private:
    void changed();
    void write();

    Files::Path file_;
    bool changed_ = false;
    std::future<bool> writing_;
    std::int64_t writeAfter_ = 0;  // a while after one that failed, by the steady clock
    std::map<std::string, Json, std::less<>> values_;
};

// The program's options, by path: "server.host". Addresses, ports, ids and keys of outside services are read
// here, never written in the code. A later source replaces what an earlier one says:
//   assets/settings.json, settings.json in the data folder, and flags: --server HOST:PORT, --content URL,
//   --data DIR, --assets DIR, and any other as --path.of.it VALUE (without a value: true).
namespace Options {

void load(int argc, const char* const* argv);
const Json& get(std::string_view path);  // null when unknown
std::string text(std::string_view path);
std::int64_t number(std::string_view path);
bool flag(std::string_view path);
void set(std::string_view path, Json value);

}  // namespace Options
