/*
 * Turns names and sub paths into file paths below the package or the cache. ContentPath,
 * IslandPath and ConfigPath build sub paths, and CacheFile and PackageFile check the whole path
 * again before they join it to a folder. A refused name travels on as an empty string or path, so
 * callers can go straight to the file check.
 */
#include "game/content/res_util.h"

#include <algorithm>

#include "engine/app.h"

namespace {

bool isNameCharacter(char c) {
    return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') || c == '_' || c == '-';
}

// "card_101.png": no dot at an end, and none beside another.
bool isName(std::string_view name) {
    // Starting as if after a dot makes a leading dot count as the second of two. It also makes the
    // empty name fail at the end.
    char before = '.';
    for (char c : name) {
        if (!isNameCharacter(c) && (c != '.' || before == '.')) return false;
        before = c;
    }
    return before != '.';
}

std::string folder(const std::string& path) { return path.ends_with('/') ? path : path + '/'; }

}  // namespace

std::string ResUtil::DataPath() { return folder(App::options().assets); }

std::string ResUtil::PersistDataPath() { return folder(App::options().data) + "contentcache/"; }

// Only the name is checked and lowered; folder and suffix go in as given. "Activity/" and "Summer"
// become "Activity/summer.ab".
std::string ResUtil::ContentPath(std::string_view folder, std::string_view name, std::string_view suffix) {
    std::string lower(name);
    std::ranges::transform(lower, lower.begin(),
                           [](char c) { return c >= 'A' && c <= 'Z' ? c - 'A' + 'a' : c; });
    return isName(lower) ? std::string(folder) + lower + std::string(suffix) : "";
}

std::string ResUtil::IslandPath(std::string_view island, std::string_view ending) {
    // The name serves twice, as folder and as start of the file: "Bali" with "_slot.ab" gives
    // "Island/bali/bali_slot.ab".
    const std::string own = ContentPath("Island/", island, "/");
    return own.empty() ? "" : ContentPath(own, island, ending);
}

std::string ResUtil::ConfigPath(std::string_view name) {
    return isName(name) ? "Config/" + std::string(name) + ".json" : "";
}

bool ResUtil::IsContentPath(std::string_view subPath) {
    while (true) {
        const auto end = subPath.find('/');
        // An empty part fails too, so a slash at either end or two in a row are refused, just like
        // "..".
        if (!isName(subPath.substr(0, end))) return false;
        if (end == subPath.npos) return true;
        subPath.remove_prefix(end + 1);
    }
}

Files::Path ResUtil::CacheFile(std::string_view subPath) {
    return IsContentPath(subPath) ? Files::Path(PersistDataPath()) / subPath : Files::Path();
}

Files::Path ResUtil::PackageFile(std::string_view subPath) {
    return IsContentPath(subPath) ? Files::Path(DataPath()) / subPath : Files::Path();
}

std::string ResUtil::Md5file(const Files::Path& file) {
    if (!Files::exists(file)) return "";
    const auto bytes = Files::read(file);
    return bytes ? Files::md5(*bytes) : "";
}
