#pragma once

#include <cstdint>
#include <filesystem>
#include <map>
#include <memory>
#include <set>
#include <string>

struct sqlite3;

// The players in an SQLite database: a row each, with the record as JSON text.
class PlayerStore {
public:
    using Rows = std::map<std::string, std::string>;  // records by id

    // Makes the file when it isn't there, and puts one that is no database aside. Without a name it lies in memory.
    // Opening and reading throw when they fail.
    explicit PlayerStore(const std::filesystem::path& file);

    Rows read();
    std::int64_t accountsOpened();  // ever, the deleted ones too

    // All or nothing.
    bool write(const Rows& changed, const std::set<std::string>& removed, std::int64_t accountsOpened);

private:
    void open(const std::filesystem::path& file);

    std::shared_ptr<sqlite3> database_;
};
