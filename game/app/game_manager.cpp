/*
 * Carries a run of the game from its start through the login into its modes. Once created it
 * follows scene loads, pause and focus. A first login runs the registered AtLogin steps in ranges,
 * with events fired between them. LoadIslandAndSlot fills the island loader that SwitchToPlayer
 * hands to the scene manager, so it has to run before the game scene is loaded, since
 * OnSceneLoaded makes that switch. The other modes are reached through the same scene manager,
 * each with the target or callback it needs.
 */
#include "game/app/game_manager.h"

#include "engine/assets/scenes.h"
#include "engine/base/log.h"
#include "engine/base/settings.h"
#include "engine/platform/window.h"
#include "engine/world/timer.h"
#include "game/analytics/adjust_manager.h"
#include "game/analytics/firebase_manager.h"
#include "game/analytics/log_manager.h"
#include "game/app/scenes/player_scene.h"
#include "game/app/scenes/scene_manager.h"
#include "game/content/audio_manager.h"
#include "game/content/res_manager.h"
#include "game/core/constants.h"
#include "game/core/device_helper.h"
#include "game/core/event_manager.h"
#include "game/core/login_order.h"
#include "game/core/release_order.h"
#include "game/core/time_util.h"
#include "game/core/util.h"
#include "game/data/config_manager.h"
#include "game/data/local_storage.h"
#include "game/data/profile_manager.h"
#include "game/island/map/map_controller.h"
#include "game/island/player_island_loader.h"
#include "game/net/messages/login.h"
#include "game/net/net_error_code.h"
#include "game/slot/slot_manager.h"
#include "game/social/facebook_manager.h"
#include "game/ui/locale/locale_manager.h"
#include "game/ui/notice_controller.h"
#include "game/ui/ui_popup_base.h"
#include "services/phone.h"

namespace {

// Keeps the target that came with the login where SwitchToRaid reads it.
const AtLogin raidTargetAtLogin{LoginStep::RaidTarget, [](const S2CLogin& reply) {
                                    GameManager::Instance().RaidTarget = reply.raidTarget;
                                }};

// The releases of the scene listener and of the island loader still reach this manager through
// Instance, so they have to run before DestroySelf.
const ReleasedAtRestart gameAtRestart[] = {
    {ReleaseStep::LoadedSceneListener, [] { Scenes::onLoaded.unlisten(GameManager::Instance()); }},
    {ReleaseStep::Timers, Timer::cancelAll},
    {ReleaseStep::GameState,
     [] {
         if (const auto loader = GameManager::Instance().playerIslandLoader()) loader->Release();
     }},
    {ReleaseStep::UnusedAssets, Bundle::freeUnused},
    {ReleaseStep::Game, GameManager::DestroySelf},
};

}  // namespace

void GameManager::created() {
    SingletonPersistent::created();
    DeviceHelper::Instance().GetUDID();  // made and stored with the first start, before anything can go wrong
    Scenes::onLoaded.listen(*this, [this](const std::string& scene, Scenes::Mode) { OnSceneLoaded(scene); });
    App::onPause.listen(*this, [this](bool paused) { paused ? OnPause() : OnResume(); });
    // Losing the focus notes the time even without a pause; a pause that follows notes it again.
    // Gaining the focus does nothing here, as the return is handled on resume.
    App::onFocus.listen(*this, [this](bool focused) {
        if (!focused) _hideTime = TimeUtil::getTimeStamp();
    });
}

void GameManager::Init(std::function<void()> onInitOk) {
    FirebaseManager::Instance().Init();
    initLocalNotification();
    // The callback is handed on, not called here, and the line after it doesn't wait for it.
    ResManager::Instance().Init(std::move(onInitOk));
    Window::setKeepAwake(true);
}

void GameManager::OnLogin(const S2CLogin& response, bool isReconnect) {
    logInfo("GameManager: OnLogin()");
    // On a reconnect the game is already running, so the steps, events and notices of a login are
    // not repeated, whether it succeeded or failed.
    if (isReconnect) return;
    if (response.Succeed()) OnLoginSucceeded(response);
    else OnLoginFailed(response);
}

void GameManager::OnLoginSucceeded(const S2CLogin& response) {
    // A reply that succeeded has to carry a profile.
    const KProfile& profile = *response.profile;
    // Both ends of a range belong to it. The order matters to listeners: those of MasterChanged
    // find the steps up to CachedInvite done, those of OnLoginSuccess also the merge, while
    // IslandPreDownload comes after both events.
    AtLogin::run(LoginStep::IslandTables, LoginStep::CachedInvite, response, false);
    EventManager::Instance().TriggerEvent(EventKeys::MasterChanged);
    AtLogin::run(LoginStep::Merge, LoginStep::Merge, response, false);

    // Set before the event, so that its listeners can already read it. An old player is not shown
    // the privacy notice, whatever the region.
    isNewUser = response.newUser == 1;
    loginSuccessParam success;
    success.showPrivacy = isNewUser && isPrivacyValidRegion(profile.eu, profile.country, profile.region);
    EventManager::Instance().TriggerEvent(EventKeys::OnLoginSuccess, success);
    AtLogin::run(LoginStep::IslandPreDownload, LoginStep::IslandPreDownload, response, false);

    if (isNewUser) LogManager::Instance().logCreateUser();
    else AdjustManager::Instance().checkRetentionEvent();
    logUserState();
}

void GameManager::OnLoginFailed(const S2CLogin& response) {
    FacebookManager::Instance().cacheFbToken("");
    loginFailParam failure;
    failure.content = response.showErrorMsg();
    failure.errorCode = response.errorCode;
    EventManager::Instance().TriggerEvent(EventKeys::OnLoginFailed, failure);

    // One of three answers: an outdated package gets the update dialog in place of the notice, a
    // failed Facebook query gets nothing beyond the event above, and other errors show their text.
    if (response.errorCode == NetErrorCode::Common::PACKAGE_ERROR) ShowUpdateVersion();
    else if (response.errorCode != NetErrorCode::Social::FACEBOOK_QUERY_INFO_ERROR)
        NoticeController::Show("Notice", failure.content);
}

// The flag alone is enough, and so is California: 0 with "US" and "CA" is true, 0 with "US" and
// "NY" is false. When both hold, only the first is logged.
bool GameManager::isPrivacyValidRegion(int eu, std::string_view countryCode, std::string_view regionCode) {
    const bool isCalifornia = countryCode == "US" && regionCode == "CA";
    if (eu == 1) logInfo("privacy: eu country -> GDPR");
    else if (isCalifornia) logInfo("privacy: us ca -> CCPA");
    return eu == 1 || isCalifornia;
}

void GameManager::ShowUpdateVersion() {
    LogManager::Instance().logShowForceUpdate();
    Util::ShowSystemDialog(LocaleManager::L(EnumTextKey::update_title),
                           LocaleManager::L(EnumTextKey::update_desc),
                           LocaleManager::L(EnumTextKey::update_button), [] {
                               LogManager::Instance().logGotoStore();
                               Phone::openUrl(Options::text("links.googleplayUrl"));
                           });
}

void GameManager::logUserState() {
    const KProfileManager& player = KProfileManager::Instance();
    LogManager::Instance().logUserState(player.Stars(), player.Shields(),
                                        LocaleManager::Instance().CurrentLanguageName(), player.RaidWeapon(),
                                        player.AttackWeapon(), player.Bet());
}

// After the last island the player stays on it, and sees the one that is coming soon in its place.
Flow<bool> GameManager::LoadIslandAndSlot(bool isFromLogin) {
    const KProfileManager& player = KProfileManager::Instance();
    // A login needs a fresh loader even on the last island. The old one is released before its
    // replacement is made, and if the load fails the new one stays in the field while the flow
    // gives false.
    if (isFromLogin || !player.ReachedMaxIsland()) {
        if (_playerIslandLoader) _playerIslandLoader->Release();
        _playerIslandLoader = PlayerIslandLoader::Create();
        if (!co_await _playerIslandLoader->LoadPlayerIsland(*player.Profile()->island)) co_return false;
    } else if (slotManager) {
        // No new island is loaded here, so the slot has to be told of the change separately.
        slotManager->SetIslandChanged();
    }
    // Uses the loader made above or by an earlier call. After a login on the last island both
    // loads run, first the island and then the coming one.
    if (player.ReachedMaxIsland()) co_return co_await _playerIslandLoader->LoadComingSoon();
    co_return true;
}

void GameManager::OnSceneLoaded(std::string_view scene) {
    // Other scenes pass without effect. The game scene opens the player's mode with neither island
    // nor shop asked for.
    if (scene != Constants::GAME_SCENE_NAME) return;
    AudioManager::Instance().init();
    SwitchToPlayer();
    MapController::DownloadIslandMapIconsNearBy();
}

void GameManager::SwitchToPlayer(bool showIsland, bool showShop) {
    SceneManager::Instance().SwitchTo(SceneType::Player, {_playerIslandLoader, showIsland, showShop});
}

void GameManager::SwitchToIsland(bool showShop) {
    // Inside the player's scene it is enough to turn the view. From the daily wheel the whole
    // scene is switched, with the island as its first view; in other modes the request lapses.
    if (PlayerScene* scene = PlayerScene::Current()) scene->ShowIsland(true, showShop);
    else if (SceneManager::Instance().CurrSceneType() == SceneType::DailyWheel)
        SwitchToPlayer(true, showShop);
}

void GameManager::SwitchToSlot() {
    if (PlayerScene* scene = PlayerScene::Current()) scene->ShowSlot(true);
    else if (SceneManager::Instance().CurrSceneType() == SceneType::DailyWheel) SwitchToPlayer();
}

void GameManager::SwitchToAttack(Shared<TargetInfo> targetInfo, std::function<void()> onFailed) {
    SceneManager::Instance().SwitchTo(SceneType::Attack,
                                      {.target = std::move(targetInfo), .onFailed = std::move(onFailed)});
}

void GameManager::SwitchToVisit(Shared<TargetInfo> targetInfo, Ref<UIPopupBase> fromPopup) {
    SceneManager::Instance().SwitchTo(SceneType::Visit,
                                      {.target = std::move(targetInfo), .fromPopup = fromPopup});
}

void GameManager::SwitchToRaid(std::function<void()> onFailed) {
    // The target is shared, not moved out, so RaidTarget still holds it after the switch. It has
    // to be set before this call.
    SceneManager::Instance().SwitchTo(SceneType::Raid,
                                      {.target = RaidTarget, .onFailed = std::move(onFailed)});
}

void GameManager::SwitchToDailyWheel() { SceneManager::Instance().SwitchTo(SceneType::DailyWheel); }
void GameManager::SwitchToPet() { SceneManager::Instance().SwitchTo(SceneType::Pet); }
void GameManager::SwitchToVoyage() { SceneManager::Instance().SwitchTo(SceneType::Voyage); }
void GameManager::SwitchToZezizo() { SceneManager::Instance().SwitchTo(SceneType::Zezizo); }
void GameManager::SwitchToSaveTheDog() { SceneManager::Instance().SwitchTo(SceneType::SaveTheDog); }
void GameManager::SwitchToWestRush() { SceneManager::Instance().SwitchTo(SceneType::WestRush); }

bool GameManager::isQuickBuildUnlock() const {
    // The opening island itself already counts: with 5 as the setting, island 5 unlocks it and
    // island 4 doesn't.
    return KProfileManager::Instance().IslandId() >= ConfigManager::Instance().quickBuildOpenIsland;
}

bool GameManager::isQuickBuildAccess() const {
    // The default of 1 leaves it on for a player who has never chosen; a stored 0 switches it off.
    return isQuickBuildUnlock() && LocalStorage::GetInt(LocalStorage::Key::QuickBuild, 1) > 0;
}

// This object is destroyed during the call, so the caller must not use a reference to it
// afterwards.
void GameManager::ReleaseAll() { ReleasedAtRestart::releaseAll(); }
