/*
 * Holds values that are saved to files and the options the program starts with. A SettingsStore
 * reads its file once and then works in memory; a change puts it on a shared list, from which
 * writeChanged writes it in the background, while save writes at once and waits. Options are one
 * tree of JSON, laid over each other from defaults, two settings files and the command line, where
 * the later wins, and read by paths with dots.
 */
#include "engine/base/settings.h"

#include <algorithm>
#include <vector>

#include "engine/base/clock.h"
#include "engine/base/log.h"

namespace {
// Has no lock, so stores belong to one thread; the background task gets only a path and finished
// text.
std::vector<SettingsStore*>& changedStores() {
    static auto& all = *new std::vector<SettingsStore*>;  // stores may be destroyed at the very end
    return all;
}
}  // namespace

SettingsStore::SettingsStore(Files::Path file) : file_(std::move(file)) {
    if (!Files::exists(file_)) return;
    Json stored = parseJson(Files::read(file_).value_or(""));
    if (auto* members = stored.get_ptr<Json::object_t*>()) values_.insert(members->begin(), members->end());
    else Files::putAside(file_);
}

SettingsStore::~SettingsStore() {
    // Also waits for a write under way. Leaving the list afterwards keeps writeChanged and saveAll
    // from following a pointer to a destroyed store.
    save();
    std::erase(changedStores(), this);
}

bool SettingsStore::has(std::string_view key) const { return values_.contains(key); }

std::int32_t SettingsStore::getInt(std::string_view key, std::int32_t fallback) const {
    auto found = values_.find(key);
    // A value of another type reads as the fallback, as 2.5 or "7" does here.
    return found != values_.end() && found->second.is_number_integer() ? found->second.get<std::int32_t>()
                                                                       : fallback;
}

float SettingsStore::getFloat(std::string_view key, float fallback) const {
    auto found = values_.find(key);
    return found != values_.end() && found->second.is_number() ? found->second.get<float>() : fallback;
}

std::string SettingsStore::getString(std::string_view key, std::string_view fallback) const {
    auto found = values_.find(key);
    return found != values_.end() && found->second.is_string() ? found->second.get<std::string>()
                                                               : std::string(fallback);
}

void SettingsStore::set(std::string_view key, Json value) {
    auto found = values_.find(key);
    if (found == values_.end()) values_.emplace(key, std::move(value));
    else if (found->second == value) return;
    else found->second = std::move(value);
    changed();
}

void SettingsStore::remove(std::string_view key) {
    auto found = values_.find(key);
    if (found == values_.end()) return;
    values_.erase(found);
    changed();
}

void SettingsStore::clear() {
    values_.clear();
    changed();
}

void SettingsStore::changed() {
    changed_ = true;
    if (std::ranges::find(changedStores(), this) == changedStores().end()) changedStores().push_back(this);
}

void SettingsStore::write() {
    // Cleared before the write starts, so that a change made meanwhile sets it again and is
    // written next time.
    changed_ = false;
    writing_ = std::async(std::launch::async, Files::writeSafely, file_, writeJson(Json(values_)));
}

bool SettingsStore::save() {
    // Waiting first keeps an older background write from landing on top of the newer one below. If
    // that write failed, its values are still unsaved and are written again.
    if (writing_.valid() && !writing_.get()) changed_ = true;
    if (changed_) changed_ = !Files::writeSafely(file_, writeJson(Json(values_)));
    return !changed_;
}

// One that fails is tried again, but not in every frame.
void SettingsStore::writeChanged() {
    using namespace std::chrono;
    std::erase_if(changedStores(), [](SettingsStore* store) {
        if (store->writing_.valid()) {
            // Only asks, without waiting; false keeps the store on the list until its result is
            // there.
            if (store->writing_.wait_for(0s) != std::future_status::ready) return false;
            // After a failure noticed at 10,000 ms, the next try comes at 15,000 at the earliest.
            if (!store->writing_.get()) store->changed_ = true, store->writeAfter_ = Clock::steadyMs() + 5000;
        }
        if (store->changed_ && Clock::steadyMs() >= store->writeAfter_) store->write();
        // A store leaves the list only once its last write has been collected and nothing has
        // changed since.
        return !store->changed_ && !store->writing_.valid();
    });
}

void SettingsStore::saveAll() {
    for (SettingsStore* store : changedStores()) store->save();
}

namespace {

Json options = Json::object();

// Takes the first name off a path.
std::string_view nextName(std::string_view& path) {
    // "server.host" gives "server" and leaves "host"; after the last name the path is empty, which
    // ends the callers' loops.
    std::string_view name = path.substr(0, path.find('.'));
    path.remove_prefix(std::min(name.size() + 1, path.size()));
    return name;
}

void readOptions(const Files::Path& file) {
    if (!Files::exists(file)) return;
    Json read = parseJson(Files::read(file).value_or(""));
    // Merges member by member: a file that sets only server.port leaves server.host alone, and a
    // null removes a member.
    if (read.is_object()) options.merge_patch(read);
    else logError("{} is no settings file", file.string());
}

// The nearest of that name beside the program or above it.
std::string findAbove(const Files::Path& name) {
    std::error_code error;
    // For /opt/game/bin/app this looks in /opt/game/bin, /opt/game, /opt and /. If the link can't
    // be read, the path is empty and the loop doesn't run.
    for (Files::Path folder = std::filesystem::read_symlink("/proc/self/exe", error);
         folder.has_relative_path();) {
        folder = folder.parent_path();
        if (Files::exists(folder / name)) return folder / name;
    }
    return {};
}

std::string dataFolder() {
    if (const char* folder = std::getenv("XDG_DATA_HOME"); folder && *folder)
        return std::string(folder) + "/morwick";
    const char* home = std::getenv("HOME");
    return std::string(home ? home : ".") + "/.local/share/morwick";
}

void setServer(std::string_view address) {
    // Without a colon, the port keeps the value it has from the settings files.
    std::size_t colon = address.rfind(':');
    Options::set("server.host", address.substr(0, colon));
    if (colon != address.npos) Options::set("server.port", address.substr(colon + 1));
}

}  // namespace

void Options::load(int argc, const char* const* argv) {
    std::vector<std::pair<std::string_view, std::string_view>> flags;
    for (int i = 1; i < argc; ++i) {
        std::string_view flag = argv[i];
        if (!flag.starts_with("--")) {
            logWarning("{} is no option", flag);
            continue;
        }
        // "--server localhost:80 --mute" gives server the value "localhost:80" and mute the value
        // "true".
        bool hasValue = i + 1 < argc && !std::string_view(argv[i + 1]).starts_with("--");
        flags.emplace_back(flag.substr(2), hasValue ? argv[++i] : "true");
    }

    options = {{"assets", findAbove("assets/package")}, {"data", dataFolder()}};
    readOptions(findAbove("assets/settings.json"));
    // The data folder has to be known before its settings file can be read. The last loop sets the
    // flag once more, so that this file can't override it.
    for (auto [name, value] : flags)
        if (name == "data") set("data", value);
    readOptions(Files::Path(text("data")) / "settings.json");
    for (auto [name, value] : flags) {
        if (name == "server") setServer(value);
        else if (name == "content") set("content.url", value);
        else set(name, value);
    }
}

const Json& Options::get(std::string_view path) {
    // The result points into the tree, so a later set may change it or leave the reference
    // dangling.
    const Json* at = &options;
    while (!path.empty()) at = &member(*at, nextName(path));
    return *at;
}

std::string Options::text(std::string_view path) {
    const Json& value = get(path);
    // A string comes without quotes, while 8080 and true are written as JSON.
    return value.is_string() ? value.get<std::string>() : value.is_null() ? "" : writeJson(value);
}

std::int64_t Options::number(std::string_view path) {
    const Json& value = get(path);
    // Flags arrive as strings, so "8080" is converted here; text that doesn't start with a number
    // gives 0.
    return value.is_number() ? value.get<std::int64_t>() : std::atoll(text(path).c_str());
}

bool Options::flag(std::string_view path) { return text(path) == "true"; }

void Options::set(std::string_view path, Json value) {
    Json* at = &options;
    while (!path.empty()) {
        // Whatever stands in the way is replaced: setting "a.b" to 1 while a is 5 gives
        // {"a":{"b":1}}.
        if (!at->is_object()) *at = Json::object();
        at = &(*at)[std::string(nextName(path))];
    }
    *at = std::move(value);
}
