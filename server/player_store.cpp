/*
 * Keeps the players' records and one counter in an SQLite database. The constructor opens the file
 * and makes the tables, read() and accountsOpened() bring back what was stored, and write() books
 * a batch of changes as one transaction. Each statement but the rollback goes through execute(),
 * which throws StoreFailure; write() turns that into false, while reading lets it through to the
 * caller.
 */
#include "server/player_store.h"

#include <sqlite3.h>

#include <stdexcept>
#include <vector>

#include "engine/base/files.h"
#include "engine/base/log.h"

namespace {

// Has to be made before the next SQLite call on the same connection, because the message and the
// code describe the latest one.
struct StoreFailure : std::runtime_error {
    explicit StoreFailure(sqlite3* database)
        : runtime_error(sqlite3_errmsg(database)), code(sqlite3_errcode(database)) {}
    int code;
};

// Runs one statement with texts for its places, and returns its rows.
std::vector<std::vector<std::string>> execute(sqlite3* database, const char* sql,
                                              std::initializer_list<std::string_view> values = {}) {
    sqlite3_stmt* statement = nullptr;
    if (sqlite3_prepare_v2(database, sql, -1, &statement, nullptr) != SQLITE_OK) throw StoreFailure(database);
    // Releases the statement when a step throws, too; one left over would keep sqlite3_close from
    // closing the database.
    const std::unique_ptr<sqlite3_stmt, int (*)(sqlite3_stmt*)> finalizer(statement, sqlite3_finalize);
    // Places count from 1. SQLITE_STATIC means that the bytes aren't copied, so they must outlive
    // the statement, as temporaries in the caller's braces do.
    for (int place = 1; std::string_view value : values)
        sqlite3_bind_text64(statement, place++, value.data(), value.size(), SQLITE_STATIC, SQLITE_UTF8);

    std::vector<std::vector<std::string>> rows;
    for (int result; (result = sqlite3_step(statement)) != SQLITE_DONE;) {
        if (result != SQLITE_ROW) throw StoreFailure(database);
        auto& row = rows.emplace_back();
        for (int column = 0; column < sqlite3_column_count(statement); ++column) {
            const auto* text = reinterpret_cast<const char*>(sqlite3_column_text(statement, column));
            row.emplace_back(text ? text : "");
        }
    }
    return rows;
}

}  // namespace

PlayerStore::PlayerStore(const std::filesystem::path& file) {
    try {
        open(file);
    } catch (const StoreFailure& failure) {
        // sqlite3_open doesn't read the file yet, so a foreign one shows up at the first
        // statements in open(). Other failures leave the file where it is.
        if (failure.code != SQLITE_NOTADB && failure.code != SQLITE_CORRUPT) throw;
        const std::string aside = file.string() + ".broken";
        logError("[GameServer] {} holds no players; it is kept as {}", file.string(), aside);
        database_.reset();
        Files::move(file, aside);
        open(file);
    }
}

void PlayerStore::open(const std::filesystem::path& file) {
    if (!file.empty() && !Files::exists(file)) Files::writeSafely(file, "");  // for this user's eyes only
    sqlite3* database = nullptr;
    const int result = sqlite3_open(file.empty() ? ":memory:" : file.c_str(), &database);
    // SQLite hands out a connection even when opening fails, so it is owned before the result is
    // looked at; otherwise the throw would leak it.
    database_.reset(database, sqlite3_close);
    if (result != SQLITE_OK) throw StoreFailure(database);

    // With a log ahead of the file a request needn't wait for the disk, and a killed server loses nothing.
    execute(database, "PRAGMA journal_mode = WAL");
    execute(database, "PRAGMA synchronous = NORMAL");
    execute(database, "CREATE TABLE IF NOT EXISTS players (id TEXT PRIMARY KEY, record TEXT NOT NULL)");
    execute(database, "CREATE TABLE IF NOT EXISTS counters (name TEXT PRIMARY KEY, value INTEGER NOT NULL)");
}

PlayerStore::Rows PlayerStore::read() {
    Rows players;
    for (auto& row : execute(database_.get(), "SELECT id, record FROM players"))
        players[row[0]] = std::move(row[1]);
    return players;
}

std::int64_t PlayerStore::accountsOpened() {
    const auto rows = execute(database_.get(), "SELECT value FROM counters WHERE name = 'accounts'");
    return rows.empty() ? 0 : std::atoll(rows[0][0].c_str());
}

bool PlayerStore::write(const Rows& changed, const std::set<std::string>& removed,
                        std::int64_t accountsOpened) {
    sqlite3* database = database_.get();
    try {
        execute(database, "BEGIN IMMEDIATE");
        for (auto& [id, record] : changed)
            execute(database, "REPLACE INTO players VALUES (?, ?)", {id, record});
        // An id that is in both sets ends up deleted, since the deletions come second.
        for (const std::string& id : removed) execute(database, "DELETE FROM players WHERE id = ?", {id});
        // The number goes in as text, and the column's INTEGER affinity turns "12" into 12.
        execute(database, "REPLACE INTO counters VALUES ('accounts', ?)", {std::to_string(accountsOpened)});
        execute(database, "COMMIT");
        return true;
    } catch (const StoreFailure& failure) {
        logError("[GameServer] the players can't be stored: {}", failure.what());
        // Not through execute(), which would throw out of this handler when BEGIN itself failed
        // and there is nothing to roll back.
        sqlite3_exec(database, "ROLLBACK", nullptr, nullptr, nullptr);
        return false;
    }
}
