/*
 * Drives the start of the app as a chain of flows, from the core and Facebook through the login to
 * the content, the island and the game scene. Start leads to ChooseLogin, and each way of logging
 * in calls BeginLogin before DoLogin. The outcome doesn't return to the flow that sent the
 * request: it arrives as an event, which leads to StartLoad or brings the login buttons back.
 * _attempts and _timeoutNotice belong to the login under way and are ended together by
 * EndCheckTimeout.
 */
#include "game/login/login_scene_controller.h"

#include "engine/assets/scenes.h"
#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "game/activities/activity_manager.h"
#include "game/analytics/adjust_manager.h"
#include "game/analytics/log_manager.h"
#include "game/app/game_manager.h"
#include "game/content/download/download_helper.h"
#include "game/core/constants.h"
#include "game/core/device_helper.h"
#include "game/core/event_manager.h"
#include "game/core/event_params.h"
#include "game/core/game_util.h"
#include "game/core/time_util.h"
#include "game/data/config_manager.h"
#include "game/data/local_storage.h"
#include "game/data/profile_manager.h"
#include "game/data/table_manager.h"
#include "game/login/gdpr_pop_controller.h"
#include "game/login/login_manager.h"
#include "game/net/net_error_code.h"
#include "game/social/facebook_manager.h"
#include "game/store/ad_manager.h"
#include "game/ui/locale/locale_manager.h"
#include "game/ui/notice_controller.h"

REGISTER_COMPONENT(LoginSceneController);

namespace {

// Flips the stored flag, so that timeouts alternate between the two hosts. Being stored, the last
// choice also holds for the next start.
void changeHost() {
    constexpr auto key = LocalStorage::Key::UseAlternateHost;
    LocalStorage::SetBool(key, !LocalStorage::GetBool(key, false, false), false);
}

void logLoginFail(const std::string& reason) {
    LogManager::Instance().logLoginFail(LoginManager::Instance().loginType, reason);
}

}  // namespace

void LoginSceneController::created() {
    AdjustManager::Instance().init();
    GameUtil::setLowFrame();
    LocaleManager::Instance().Init();
}

void LoginSceneController::started() {
    DeviceHelper::Instance().OnRestartOver();
    LocaleManager::Instance().ResetTexts();
    EventManager& events = EventManager::Instance();
    events.AddListener(EventKeys::UpdateNewVersion, {this, &LoginSceneController::EndCheckTimeout});
    events.AddListener(EventKeys::OnLoginSuccess, {this, &LoginSceneController::onLoginSuccess});
    events.AddListener(EventKeys::OnLoginFailed, {this, &LoginSceneController::onLoginFailed});
    events.AddListener(EventKeys::RestartApp, {this, &LoginSceneController::onRestartApp});
    // Stops the repeats as soon as the server answers. Waiting for OnLoginSuccess instead would
    // let a slow patch script set off another attempt.
    LoginManager::Instance().onReply.listen(*this, [this] { EndCheckTimeout(); });
    run(*this, Start());
}

Flow<> LoginSceneController::Start() {
    // Taken before the first wait, so the log gets the moment the scene began and not the one when
    // the SDKs were ready.
    const double initedTime = Clock::realTime();
    co_await seconds(0.5);
    StartLoading->setActive(true);

    Later<bool> coreReady, facebookReady;
    GameManager::Instance().Init([coreReady] { coreReady.set(true); });
    co_await coreReady;
    FacebookManager::Instance().initFacebookSDK(
        [facebookReady](FacebookManager::ErrorCode) { facebookReady.set(true); });
    co_await facebookReady;
    LogManager::Instance().logAppStart("Normal", static_cast<float>(initedTime));

    while (!NetworkUtil::IsNetworkConnected()) {
        logInfo("[LoginSceneController] Network not reachable.");
        LogManager::Instance().LogNoNetwork();
        co_await askRetry(NetErrorCode::getDescription(NetErrorCode::ClientErrorCode::CHECK_NETWORK));
    }
    ChooseLogin();
}

// By itself when the phone remembers an account, else by the player's button.
void LoginSceneController::ChooseLogin() {
    FacebookManager& facebook = FacebookManager::Instance();
    const std::string token = facebook.getFbToken(), appleId = LocalStorage::GetString("appleId", "", false);
    // The order decides who logs in: a Facebook token wins over an Apple id, and the buttons
    // appear only when nothing is remembered.
    if (!token.empty()) {
        BeginLogin("facebook");
        LocalStorage::DeleteKey("BindFBOver", false);
        DoLogin({token, facebook.getFbId(), "", facebook.getFbName(), facebook.getFbFullName(),
                 facebook.getEmail()});
    } else if (!facebook.getFbId().empty()) {
        // An id without a token can't log in by itself, so the player goes through Facebook's
        // login again.
        FacebookLogin();
    } else if (!appleId.empty()) {
        BeginLogin("apple");
        DoLogin({.appleId = appleId});
    } else {
        ShowLoginNode(true);
    }
}

void LoginSceneController::GuestLogin() {
    logInfo("guest login");
    BeginLogin("guest");
    DoLogin({});
}

void LoginSceneController::FacebookLogin() {
    BeginLogin("facebook");
    AdManager::Instance().setInterForbid(true);  // no ad over Facebook's dialog
    FacebookManager::Instance().Login(*this, [this](const FacebookManager::LoginResult& result) {
        // Lifted before the result is looked at, so that ads are allowed again after a failure as
        // well as a success.
        AdManager::Instance().setInterForbid(false);
        if (result.error.empty()) {
            const Facebook::Account& account = result.account;
            return DoLogin(
                {account.token, account.id, "", account.firstName, account.fullName, account.email});
        }
        ShowLoginNode(true);
        logLoginFail(result.error);
    });
}

// Must come before the request: StartLoad measures the login time from loginStartTime, and
// failures are logged under loginType.
void LoginSceneController::BeginLogin(std::string_view loginType) {
    loginStartTime = Clock::realTime();
    LoginManager::Instance().loginType = loginType;
    ShowLoginNode(false);
}

void LoginSceneController::DoLogin(Credentials credentials) {
    // Ends a login that is still being repeated, along with its notice, so that two sets of
    // credentials don't compete.
    EndCheckTimeout();
    StartLoading->setActive(true);
    _attempts = run(*this, Attempts(std::move(credentials)));
}

// Goes on from host to host until an answer ends it.
Flow<> LoginSceneController::Attempts(Credentials credentials) {
    constexpr int secondsBeforeRetry = 5;
    while (true) {
        ++_loginCount;
        LoginManager::Instance().Login(credentials);
        // No answer is checked for here. EndCheckTimeout stops this flow during the wait, so
        // getting past this line means that the time ran out.
        co_await seconds(LoginManager::LoginTimeoutDuration);

        changeHost();
        // The count runs on over all logins of this scene. With a limit of 3, timeouts of attempts
        // 1 to 3 repeat silently, and from the 4th on the player is asked.
        const bool asksPlayer = _loginCount > AutoLoginCount;
        logLoginFail(asksPlayer ? "timeout" : "timeout_auto");
        if (asksPlayer) {
            Later<bool> again;
            _timeoutNotice = NoticeController::Show(
                "", NetManager::timeOutText(NetManager::TimeoutReason::Timeout), [again] { again.set(true); },
                secondsBeforeRetry);
            co_await again;
        }
        // Started afresh, so the login time in the log covers the last attempt and not the
        // timeouts before it.
        loginStartTime = Clock::realTime();
    }
}

void LoginSceneController::EndCheckTimeout() {
    // The flow is stopped before the notice closes, so that closing it can't set off another
    // attempt.
    _attempts.stop();
    if (const auto notice = std::exchange(_timeoutNotice, nullptr)) notice->Close();
}

// Hiding leaves StartLoading to the caller. The texts are set at each showing, so they follow the
// current language.
void LoginSceneController::ShowLoginNode(bool shown) {
    loginNode->setActive(shown);
    if (!shown) return;
    StartLoading->setActive(false);
    guestLoginText->setText(LocaleManager::L(EnumTextKey::common_sign_guest));
    fbLoginText->setText(LocaleManager::L(EnumTextKey::common_sign_fb));
}

void LoginSceneController::onLoginFailed(const loginFailParam& failure) {
    ShowLoginNode(true);
    logLoginFail(failure.content);
    // Comes last, because BeginLogin overwrites the loginType that the log entry above still
    // needs. It also hides the buttons again.
    if (failure.errorCode == NetErrorCode::Social::FACEBOOK_QUERY_INFO_ERROR) FacebookLogin();
}

void LoginSceneController::onLoginSuccess(const loginSuccessParam& success) {
    if (!success.showPrivacy) return void(run(*this, StartLoad()));
    // Loading starts only with the consent. The popup may outlast this component, hence the Ref.
    GDPRPopController::createAndPopup([self = Ref(this)] {
        logInfo("agree privacy!");
        if (self) run(self, self->StartLoad());
    });
}

Flow<> LoginSceneController::StartLoad() {
    LogManager::Instance().logAppLogin(LoginManager::Instance().loginType,
                                       static_cast<float>(Clock::realTime() - loginStartTime));
    FacebookManager::Instance().refreshToken();
    FacebookManager::Instance().checkIsFBUser();
    StartLoading->setActive(false);
    ShowLoginNode(false);
    progressBar->SetActive(true);
    progressBar->setShowTips(true);

    // Config, tables and texts are read again after each download, so that the island is loaded
    // with what has just arrived. If the island fails, the whole round is repeated, download
    // included.
    while (true) {
        co_await downloadAllResource();
        ActivityManager::Instance().joinActivity();
        ConfigManager::Instance().reloadGameConfig();
        TableManager::resetLocaleList();
        LocaleManager::Instance().ResetTexts();
        if (co_await GameManager::Instance().LoadIslandAndSlot(true)) break;

        const std::string island = writeJson(KProfileManager::Instance().Profile()->island->ToJson());
        LogManager::Instance().logDownloadError("login download loadIsland failed : " + island, "");
        co_await askRetry(DownloadHelper::failedText());
    }
    LoadGameScene();
}

Flow<> LoginSceneController::downloadAllResource() {
    // Holds the bar by Ref, since a progress call may come after the scene has gone.
    const auto showProgress = [bar = Ref(*progressBar)](float progress) {
        if (bar) bar->setProgress(progress);
    };
    while (true) {
        // Inside the loop, so that each retry starts again from an empty bar.
        progressBar->Begin();
        const DownloadEnd end = co_await DownloadManager::Instance().downloadAll(showProgress, true);
        if (end.succeeded()) break;
        co_await askRetry(end.error);
    }
    progressBar->End();
}

void LoginSceneController::LoadGameScene() { Scenes::load(Constants::GAME_SCENE_NAME); }

// All that is under way ends here: a game scene that came now would take the place of the restart.
void LoginSceneController::onRestartApp() { object().remove(*this); }
