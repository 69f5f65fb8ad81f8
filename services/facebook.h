#pragma once

#include <functional>
#include <optional>
#include <string>

// Signing in with Facebook. Here the account is that of the options "facebook.*": token, id, firstName,
// fullName and email. Without one the dialog says so, and counts as cancelled.
namespace Facebook {

struct Account {
    std::string token, id, firstName, fullName, email;
};

void init(std::function<void(bool initialised)> done);
void logIn(std::function<void(std::optional<Account>)> done);  // none: the player has cancelled
bool isLoggedIn();                                             // outlasts the game
void logOut();

}  // namespace Facebook
