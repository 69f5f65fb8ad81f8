#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "game/content/download/version_record.h"

struct Item;

// A content file that a part of the game needs.
struct DownloadItem {
    std::string group;                             // of the catalogue
    std::string filePath;                          // sub path
    std::string md5;                               // that the server lists; empty when it doesn't
    std::string record = "Version/local.version";  // where the cache notes which version it holds
};
using DownloadList = std::vector<DownloadItem>;

bool isNeededToPlay(const DownloadItem& item);  // a table or an island: all else may come later

// Files that a feature names by itself, by group.
class ExternDownloadItem {
public:
    void addDownloadItem(std::string_view group, std::string_view filePath) {
        downloadDic[std::string(group)].emplace_back(filePath);
    }
    const std::map<std::string, std::vector<std::string>>& getDownloadDic() const { return downloadDic; }

private:
    std::map<std::string, std::vector<std::string>> downloadDic;
};

// An island, or of a target only what its buildings need.
struct IslandFiles {
    std::string islandName;
    bool whole = true;
    std::vector<std::string> subFiles;
    bool repair = false;  // they are there but broken
};

// Which files there are to check, by the catalogue. What it doesn't list is asked for at every check.
DownloadList commonFiles(const VersionRecord& catalogue);  // events, boxes, tables
DownloadList cardFiles(const VersionRecord& catalogue);
DownloadList namedFiles(const VersionRecord& catalogue, const ExternDownloadItem& files);
DownloadItem islandVersionFile(const VersionRecord& catalogue, std::string_view islandName);
DownloadList islandFiles(const VersionRecord& islandVersion, const IslandFiles& wanted);

// The bundle that shows a reward item: a box or what grants an event. Others have none, and an empty path.
DownloadItem bundleOf(const VersionRecord& catalogue, const Item& item);
