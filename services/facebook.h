#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/base/json.h"

// Facebook: signing in, sharing and inviting. Here the options "facebook.*" are the account (token, id, firstName,
// fullName, email) and the people whom it can invite. With "facebook.answer" at "ask" each dialog asks how it is to
// end; else it succeeds by itself.
namespace Facebook {

// `onShown` hears when a dialog hides the game, and when the game shows again.
void init(std::function<void()> done, std::function<void(bool isGameShown)> onShown);
bool isInitialised();
void activateApp();

struct Result {  // of a dialog
    std::string error;
    bool cancelled = false;
};

struct Account {
    std::string token, id, firstName, fullName, email;
};
void logIn(const std::vector<std::string>& permissions, std::function<void(Result)> done);
bool isLoggedIn();  // outlasts the game
Account account();  // empty unless logged in
void refreshToken();
void logOut();

struct Page {
    std::string url, title, description, imageUrl;
};
void shareLink(const Page& page, std::function<void(Result)> done);

// `to` holds the ids of those who were invited, as a list or with commas between them; null when nobody was.
void appRequest(const std::string& message, const std::string& title,
                std::function<void(Result, Json to)> done);

void logAppEvent(const std::string& name, Json parameters);
void logPurchase(float price, const std::string& currency, Json parameters);

}  // namespace Facebook
