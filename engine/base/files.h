#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// Whole files at a time. Failures are values: none or false, with one log line that names the file.
namespace Files {

using Path = std::filesystem::path;

std::optional<std::string> read(const Path& file);
// Creates missing folders, writes a side file and renames it: there is the old content or all of the new.
bool write(const Path& file, std::string_view content);
// The same for what must not be lost: it also outlasts a power cut, and nobody but the user may read it. The disk takes
// longer for it than a frame.
bool writeSafely(const Path& file, std::string_view content);
// Renames a damaged file, so that a new one doesn't replace what it may still hold.
bool putAside(const Path& file);
bool exists(const Path& path);
bool createFolders(const Path& folder);
bool remove(const Path& path);  // a file or a folder with all it holds
bool move(const Path& from, const Path& to);
bool copyFolder(const Path& from, const Path& to);  // replaces files of the same name
std::vector<Path> list(const Path& folder);         // all files below, relative to the folder, sorted

std::string md5(std::string_view content);  // 32 lower-case hexadecimal digits
std::string sha256(std::string_view content);

}  // namespace Files
