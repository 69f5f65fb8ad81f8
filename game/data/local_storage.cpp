/*
 * Reads and writes small values by key, in a JSON file or, for the sign-in tokens, in the
 * credential store. Both use the same stored key, which GetKey() builds from the id of the player
 * and the given name. Writing and deleting first check whether a restart has already released the
 * player; reading doesn't.
 */
#include "game/data/local_storage.h"

#include "engine/app.h"
#include "engine/base/log.h"
#include "engine/base/settings.h"
#include "game/core/release_order.h"
#include "game/data/profile_manager.h"
#include "services/credential_store.h"

namespace {

SettingsStore& plainStore() {
    static SettingsStore store(Files::Path(App::options().data) / "storage.json");
    return store;
}

// What signs a player in lies apart.
bool isCredential(std::string_view key) { return key == "AppleToken" || key == "fbToken"; }

bool hasPlayer() { return KProfileManager::InstanceExists() && KProfileManager::Instance().Profile(); }

// While a restart releases the game the player is gone, and a value of theirs would land under the bare key.
bool comesTooLate(bool withPrefix) { return withPrefix && !hasPlayer() && ReleasedAtRestart::isReleasing(); }

void store(std::string_view key, Json value, bool withPrefix) {
    if (!comesTooLate(withPrefix)) plainStore().set(LocalStorage::GetKey(key, withPrefix), std::move(value));
}

}  // namespace

std::string LocalStorage::GetKey(std::string_view key, bool withPrefix) {
    if (!withPrefix) return std::string(key);
    if (!hasPlayer()) {
        logError("[LocalStorage] Profile not inited!!!!");
        return std::string(key);
    }
    // For user "42" the key "Bet" is stored as "42_Bet".
    return KProfileManager::Instance().UserId() + "_" + std::string(key);
}

std::int32_t LocalStorage::GetInt(std::string_view key, std::int32_t defaultValue, bool withPrefix) {
    return plainStore().getInt(GetKey(key, withPrefix), defaultValue);
}
void LocalStorage::SetInt(std::string_view key, std::int32_t value, bool withPrefix) {
    store(key, value, withPrefix);
}

float LocalStorage::GetFloat(std::string_view key, float defaultValue, bool withPrefix) {
    return plainStore().getFloat(GetKey(key, withPrefix), defaultValue);
}
void LocalStorage::SetFloat(std::string_view key, float value, bool withPrefix) {
    store(key, value, withPrefix);
}

bool LocalStorage::GetBool(std::string_view key, bool defaultValue, bool withPrefix) {
    // The value is stored as a number, and only 1 reads as true. The default passes through the
    // same test as 1 or 0.
    return GetInt(key, defaultValue, withPrefix) == 1;
}
void LocalStorage::SetBool(std::string_view key, bool value, bool withPrefix) {
    store(key, value ? 1 : 0, withPrefix);
}

std::string LocalStorage::GetString(std::string_view key, std::string_view defaultValue, bool withPrefix) {
    // The test needs the bare name, so it comes before the prefix is added. Setting, looking up
    // and deleting make the same choice, or a token would be written to one store and sought in
    // the other.
    if (isCredential(key))
        return CredentialStore::get(GetKey(key, withPrefix)).value_or(std::string(defaultValue));
    return plainStore().getString(GetKey(key, withPrefix), defaultValue);
}
void LocalStorage::SetString(std::string_view key, std::string_view value, bool withPrefix) {
    if (!isCredential(key)) store(key, std::string(value), withPrefix);
    else if (!comesTooLate(withPrefix)) CredentialStore::set(GetKey(key, withPrefix), value);
}

bool LocalStorage::HasKey(std::string_view key, bool withPrefix) {
    if (isCredential(key)) return CredentialStore::get(GetKey(key, withPrefix)).has_value();
    return plainStore().has(GetKey(key, withPrefix));
}
void LocalStorage::DeleteKey(std::string_view key, bool withPrefix) {
    if (comesTooLate(withPrefix)) return;
    if (isCredential(key)) CredentialStore::remove(GetKey(key, withPrefix));
    else plainStore().remove(GetKey(key, withPrefix));
}
void LocalStorage::DeleteAll() {
    plainStore().clear();
    CredentialStore::clear();
    // The emptied file is written at once, without waiting for the end of the frame.
    Save();
}

void LocalStorage::Save() { plainStore().save(); }
