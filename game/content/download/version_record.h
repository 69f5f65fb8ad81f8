#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>

#include "engine/base/files.h"

// Which version of each content file there is: its MD5 by group and sub path. The server's catalogue has this
// form, and so have the records of what the cache holds; that of an island lists its files without a group.
//   {"Config": {"Config/game_config.json": "0123456789abcdef0123456789abcdef"}}
class VersionRecord {
public:
    using Group = std::map<std::string, std::string, std::less<>>;

    // None when the text is cut off or no JSON object. Paths that lead out of the cache are left out.
    static std::optional<VersionRecord> parse(std::string_view json);
    static VersionRecord load(const Files::Path& file);  // empty when there is none to read
    bool save(const Files::Path& file) const;

    bool hasGroup(std::string_view group) const { return groups_.contains(group); }
    const Group& files(std::string_view group) const;                          // empty when it isn't listed
    std::string md5(std::string_view group, std::string_view filePath) const;  // likewise
    bool isSameMd5(std::string_view group, std::string_view filePath, std::string_view md5) const;

    void set(std::string_view group, std::string_view filePath, std::string_view md5);
    void remove(std::string_view group, std::string_view filePath);
    void merge(const VersionRecord& newer);  // of files in both, those of `newer` count

    // The group of files that are listed without one.
    static constexpr std::string_view noGroup = "";

private:
    class Reader;
    std::map<std::string, Group, std::less<>> groups_;
};
