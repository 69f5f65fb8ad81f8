#pragma once

#include <string>

#include "engine/motion/flow.h"
#include "engine/widgets/widgets.h"
#include "game/login/skerrin_progress_bar.h"
#include "game/net/net_manager.h"

class NoticeController;
struct loginFailParam;
struct loginSuccessParam;

// Takes the app from its first picture to the game scene: starts the core, logs in, fetches the content and
// prepares the player's island.
class LoginSceneController : public Component {
public:
    void created() override;
    void started() override;

private:
    static constexpr int AutoLoginCount = 3;  // attempts that are repeated without asking the player

    Flow<> Start();
    void ChooseLogin();
    void GuestLogin();
    void FacebookLogin();
    void BeginLogin(std::string_view loginType);
    void DoLogin(Credentials credentials);
    Flow<> Attempts(Credentials credentials);
    void EndCheckTimeout();
    void ShowLoginNode(bool shown);

    void onLoginFailed(const loginFailParam& failure);
    void onLoginSuccess(const loginSuccessParam& success);
    Flow<> StartLoad();
    Flow<> downloadAllResource();
    static void LoadGameScene();
    void onRestartApp();

    Field<Object> loginNode{this, "loginNode"};
    Field<Object> StartLoading{this, "StartLoading"};
    Field<SkerrinProgressBar> progressBar{this, "progressBar"};
    Field<Text> fbLoginText{this, "fbLoginText"};
    Field<Text> guestLoginText{this, "guestLoginText"};
    Action facebookLogin{this, "FacebookLogin", [this] { FacebookLogin(); }};
    Action guestLogin{this, "GuestLogin", [this] { GuestLogin(); }};

    double loginStartTime = 0;
    int _loginCount = 0;
    Routine _attempts;
    Ref<NoticeController> _timeoutNotice;
};
