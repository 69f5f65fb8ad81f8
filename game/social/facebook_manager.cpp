#include "game/social/facebook_manager.h"

#include <cctype>

#include "engine/base/log.h"
#include "engine/base/settings.h"
#include "game/core/not_built.h"
#include "game/core/release_order.h"
#include "game/data/local_storage.h"
#include "game/data/profile_manager.h"
#include "game/net/messages/social.h"
#include "game/net/request.h"
#include "game/ui/notice_controller.h"

static const ReleasedAtRestart facebookAtRestart{ReleaseStep::Facebook, FacebookManager::Release};

// An account belongs to the phone, not to one player.
static std::string stored(std::string_view key) { return LocalStorage::GetString(key, "", false); }
static void store(std::string_view key, std::string_view value) {
    LocalStorage::SetString(key, value, false);
}

void FacebookManager::initFacebookSDK(std::function<void(ErrorCode)> callback) {
    Facebook::init([callback = std::move(callback)](bool initialised) {
        if (!initialised) logError("Failed to Initialize the Facebook SDK");
        callback(initialised ? ErrorCode::SUCCESS : ErrorCode::ERROR);
    });
}

void FacebookManager::Login(const Owner& owner, std::function<void(const LoginResult&)> callback) {
    Facebook::logIn(
        [self = Ref(this), owner, callback = std::move(callback)](std::optional<Facebook::Account> account) {
            if (!self || !owner) return;
            if (!account) return callback({"Cancelled"});
            self->cacheFbToken(account->token);
            self->cacheFbId(account->id);
            store("fbName", account->firstName);
            store("fbFullName", account->fullName);
            store("fbEmail", account->email);
            callback({"", *account});
        });
}

void FacebookManager::refreshToken() { notBuilt(Feature::Social); }

Flow<FacebookManager::Players> FacebookManager::getFriendList() {
    if (!needRequest) co_return friends;
    C2SGetFriends ask;
    ask.fbToken = getFbToken();
    ask.fbId = getFbId();
    const auto answer = co_await request<S2CGetFriends>(ask);
    if (answer.succeeded()) {
        needRequest = false;
        friends = answer->friends;
        nativeFriendRequests = answer->nativeFriendRequests;
        std::erase(friends, nullptr);
        newFriendCount += static_cast<int>(nativeFriendRequests.size());
    } else if (answer) {
        NoticeController::Show("", answer.errorText());
    }
    co_return friends;
}

bool FacebookManager::isFriend(std::string_view uid) const {
    return std::ranges::any_of(friends, [&](const auto& player) { return player->_id == uid; });
}

std::string FacebookManager::getFbToken() const { return stored("fbToken"); }
std::string FacebookManager::getFbId() const { return stored("fbId"); }
std::string FacebookManager::getFbName() const { return stored("fbName"); }
std::string FacebookManager::getFbFullName() const { return stored("fbFullName"); }
std::string FacebookManager::getEmail() const { return stored("fbEmail"); }

void FacebookManager::cacheFbToken(std::string_view token) { store("fbToken", token); }

void FacebookManager::cacheFbId(std::string_view fbId) {
    if (!fbId.empty()) store("fbId", fbId);
}

void FacebookManager::checkIsFBUser() {
    if (getFbId().empty()) cacheFbId(KProfileManager::Instance().Profile()->fbId);
}

// Dots as well: an id of two of them would lead a folder up.
static std::string percentEncoded(std::string_view text) {
    std::string encoded;
    for (unsigned char c : text) {
        if (c < 128 && (std::isalnum(c) || c == '_' || c == '-')) encoded += static_cast<char>(c);
        else encoded += fmt::format("%{:02X}", c);
    }
    return encoded;
}

std::string FacebookManager::getFacebookAvatarUrl(std::string_view fbId, int width, int height) {
    std::string base = Options::text("facebook.graphUrl");
    if (base.empty()) return {};
    if (!base.ends_with('/')) base += '/';
    return fmt::format("{}{}/picture?width={}&height={}&type=normal", base, percentEncoded(fbId), width,
                       height);
}

void FacebookManager::shareLink(ShareTopic, std::function<void(const std::string&)> callback) {
    notBuilt(Feature::Social);
    callback("");
}
