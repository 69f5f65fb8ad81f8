#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/motion/flow.h"
#include "game/core/singleton.h"
#include "services/facebook.h"

struct KPlayer;
enum class ShareTopic;

// The player among people: their Facebook account, their friends from there and from the game, shares and invitations.
class FacebookManager : public Singleton<FacebookManager> {
public:
    FacebookManager();

    // The account: facebook_manager.cpp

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
    void refreshToken();

    // Empty when nothing is remembered
    std::string getAccessToken() const;  // of Facebook's own session
    std::string getFbToken();            // the remembered one, else that
    std::string getFbId() const;
    std::string getFbName() const;
    std::string getFbFullName() const;
    std::string getEmail() const;

    void cacheFbToken(std::string_view token);  // an empty one too
    void cacheFbId(std::string_view fbId);
    void cacheFbName(std::string_view fbName, std::string_view fbFullName, std::string_view email);
    void checkIsFBUser();  // remembers the profile's id when there is none yet

    void trackEvent(const std::string& eventName, Json parameters);
    void LogPurchase(float price, const std::string& currency, int numItems, const std::string& contentId);

    // Friends: facebook_friends.cpp. A failure has shown its notice by the time it is answered.

    using Players = std::vector<std::shared_ptr<KPlayer>>;
    Flow<bool> loadFriends(
        bool screenWaits = true);   // when they are due; only a waiting screen hears of a time-out
    Flow<Players> getFriendList();  // after a failure, those who are known
    bool areFriendsDue() const { return needRequest; }  // those who are known may not be all
    const Players& getFriends() const { return friends; }
    const Players& getNativeFriendRequests() const { return nativeFriendRequests; }
    bool isFriend(std::string_view uid) const;
    struct FriendCount {
        int native = 0, facebook = 0;
    };
    FriendCount getFriendCount() const;
    void needUpdateFriend() { needRequest = true; }

    enum class HandleType { Accept = 1, Refuse };
    void addFriendRequest(const std::shared_ptr<KPlayer>& player);
    Later<bool> handleFriendRequest(std::string friendId, HandleType handleType);
    Later<bool> removeFriend(std::string friendId);

    int newFriendCount = 0;  // whom the player hasn't seen yet

    // Reaching out: facebook_sharing.cpp

    using OnShared = std::function<void(const std::string& result)>;  // "success" or "cancel"
    void shareLink(ShareTopic topic, OnShared callback);
    void shareCardLink(int cardId, OnShared callback);

    struct Invitation {
        std::string result;  // as of a share
        std::string fbIds;   // the player's own, then those who were invited
    };
    Later<Invitation> inviteFriendsByDialog(const std::string& msg, const std::string& title);

    void openFbHomePage();
    // Where a user's picture is, below the option "facebook.graphUrl"; empty without that option.
    static std::string getFacebookAvatarUrl(std::string_view fbId, int width, int height);

private:
    Flow<bool> fetchFriends();
    Flow<bool> answerFriendRequest(std::string friendId, HandleType handleType);
    Flow<bool> askToRemove(std::string friendId);
    void onFriendJoined();
    Invitation onInvited(const Facebook::Result& result, const Json& to);

    Players friends, nativeFriendRequests;
    bool needRequest = true, hasFriendList = false;
    std::optional<Later<bool>> fetch_;            // that is under way
    bool screenWaits_ = false;                    // for it
    std::shared_ptr<KPlayer> cacheFriendRequest;  // until there is a list
};
