#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/motion/flow.h"
#include "game/core/singleton.h"
#include "services/facebook.h"

enum class ShareTopic;

struct KPlayer;

// The player's Facebook account: signing in, and what the phone remembers of it.
class FacebookManager : public Singleton<FacebookManager> {
public:
    enum class ErrorCode { SUCCESS, ERROR };
    void initFacebookSDK(std::function<void(ErrorCode)> callback);

    struct LoginResult {
        std::string error;  // empty on success
        Facebook::Account account;
    };
    void Login(const Owner& owner, std::function<void(const LoginResult&)> callback);
    bool isFBLogin() const;
    void bindFb();  // signs a guest in, and restarts the game as the same player
    void Logout(std::function<void(const std::string& outcome)> callback);  // what is remembered stays
    void openFbHomePage();

    void refreshToken();

    // From the server until it has told them once. When it doesn't, the answer is those who are known.
    using Players = std::vector<std::shared_ptr<KPlayer>>;
    Flow<Players> getFriendList();
    bool isFriend(std::string_view uid) const;
    int newFriendCount = 0;  // whom the player hasn't seen yet

    // Empty when nothing is remembered
    std::string getFbToken() const;
    std::string getFbId() const;
    std::string getFbName() const;
    std::string getFbFullName() const;
    std::string getEmail() const;

    void cacheFbToken(std::string_view token);  // an empty one too
    void cacheFbId(std::string_view fbId);
    void checkIsFBUser();  // remembers the profile's id when there is none yet

    void shareCardLink(int cardId, std::function<void(const std::string& result)> callback);
    void shareLink(ShareTopic topic, std::function<void(const std::string& result)> callback);

    // Where a user's picture is, below the option "facebook.graphUrl"; empty without that option.
    static std::string getFacebookAvatarUrl(std::string_view fbId, int width, int height);

private:
    Players friends, nativeFriendRequests;
    bool needRequest = true;
};
