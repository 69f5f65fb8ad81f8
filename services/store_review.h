#pragma once

#include <functional>
#include <string>

// The dialog in which the phone's store lets a player rate the app. Here the option "phone.review" decides how it
// goes: "ok", "requestFails" or "launchFails".
namespace StoreReview {

using Done = std::function<void(std::string error)>;  // empty on success

void request(Done done);
void launch(Done done);  // what was requested

}  // namespace StoreReview
