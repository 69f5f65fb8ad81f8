/*
 * Keeps the players in memory in step with the store, in the manner of a transaction. Whoever
 * changes a player gets it through `toChange`; `save` then writes the records that differ from
 * their last stored text, and sends the queued pushes only after that. If writing fails, `undo`
 * brings the players back to the stored text and drops the removals and pushes.
 */
#include "engine/base/files.h"
#include "engine/base/log.h"
#include "game/data/records/whole_records.h"
#include "server/player_store.h"
#include "server/realm.h"

// How the realm's players get into the store and out of it.
namespace {

Player readPlayer(const Json& record) {
    Player player;
    Keys keys(record);
    player.keys(keys);
    return player;
}

}  // namespace

void Realm::load(const std::filesystem::path& database) {
    store_ = std::make_unique<PlayerStore>(database);
    accountsOpened_ = store_->accountsOpened();
    for (auto& [id, record] : store_->read()) {
        Player player = readPlayer(parseJson(record));
        // Such a player gets into neither `players_` nor `stored_`, so `save` has nothing to write
        // over its record with.
        if (player._id != id || !player.island) {
            logError("[GameServer] the record of {} doesn't read; it is left as it is", id);
            continue;
        }
        add(std::move(player));
        stored_[id] = std::move(record);
    }
    const auto oldFile = database.parent_path() / "players.json";
    // Only while no player was loaded, so the old file can't overwrite players that the database
    // already holds.
    if (!database.empty() && players_.empty() && Files::exists(oldFile)) takeOver(oldFile);
}

// Earlier versions kept all players in one JSON file. It stays beside the database, under another name.
void Realm::takeOver(const std::filesystem::path& oldFile) {
    const Json records = parseJson(Files::read(oldFile).value_or(""));
    // A missing or unreadable file gives no array, so nobody is added and it ends up as ".broken".
    // Records without an island are skipped, and robots don't count as opened accounts.
    for (std::size_t i = 0; records.is_array() && i < records.size(); ++i)
        if (Player player = readPlayer(records[i]); player.island)
            accountsOpened_ += !add(std::move(player)).robot;
    // Saved before the file is renamed: if that fails, the old file still stands under its name
    // for the next start.
    if (!save()) throw std::runtime_error(oldFile.string() + " can't be taken over");
    Files::move(oldFile, oldFile.string() + (records.is_array() ? ".old" : ".broken"));
}

Player& Realm::toChange(Player& player) {
    handedOut_.insert(player._id);
    return player;
}

// Only a mark: the player stays in `players_` until `save` has succeeded.
void Realm::remove(const Player& player) { removed_.insert(player._id); }

void Realm::push(std::string playerId, Json message) {
    pushes_.emplace_back(std::move(playerId), std::move(message));
}

bool Realm::save() {
    const WholeRecords whole;
    PlayerStore::Rows changed;
    for (const std::string& id : handedOut_) {
        const auto player = players_.find(id);
        if (player == players_.end()) continue;
        std::string record = writeJson(writeRecord(player->second));
        // Compared as text, so a player who was handed out but not changed costs no write.
        if (!stored_.contains(id) || stored_[id] != record) changed[id] = std::move(record);
    }
    // With nothing to write the store isn't touched, but the pushes below still go out.
    if (!(changed.empty() && removed_.empty()) && !store_->write(changed, removed_, accountsOpened_)) {
        undo();
        return false;
    }

    for (auto& [id, record] : changed) stored_[id] = std::move(record);
    for (const std::string& id : std::exchange(removed_, {})) {
        players_.erase(id);
        stored_.erase(id);
    }
    handedOut_.clear();
    // The queue is emptied first, so a push that `onPush` may queue doesn't disturb this loop and
    // waits for the next save.
    for (auto& [playerId, message] : std::exchange(pushes_, {}))
        if (onPush) onPush(playerId, message);
    return true;
}

void Realm::undo() {
    for (const std::string& id : std::exchange(handedOut_, {})) {
        const auto player = players_.find(id);
        if (player == players_.end()) continue;
        // Never stored, so it came into being since the last save and goes altogether. References
        // to it end here.
        if (!stored_.contains(id)) {
            players_.erase(player);
            continue;
        }
        Player before = readPlayer(parseJson(stored_[id]));
        // The one part that isn't rolled back: `answered` is carried over into the restored
        // player.
        before.answered = std::move(player->second.answered);
        // Assigned in place, so references to the player stay valid.
        player->second = std::move(before);
    }
    removed_.clear();
    pushes_.clear();
}
