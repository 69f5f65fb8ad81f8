#pragma once

#include <optional>
#include <string>
#include <string_view>

// The phone's protected storage for what signs a player in. Here it is one encrypted file in the data folder
// with its key beside it, both for the user alone to read. A file that was tampered with counts as empty.
namespace CredentialStore {

std::optional<std::string> get(std::string_view name);
void set(std::string_view name, std::string_view secret);  // on the disk when it returns
void remove(std::string_view name);
void clear();

}  // namespace CredentialStore
