#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "engine/motion/flow.h"
#include "game/core/singleton.h"

class PlayerIslandLoader;
class PlayerIslandManager;
class SlotManager;
class UIPopupBase;
struct S2CLogin;
struct TargetInfo;

// The root of the running game: starts its core, takes over from the login, switches its modes, follows the
// app into the background and back, and releases everything for a restart.
class GameManager : public SingletonPersistent<GameManager> {
public:
    // The start, as the login scene goes through it
    void Init(std::function<void()> onInitOk);
    // Succeeded or not, once the login manager has had its share
    void OnLogin(const S2CLogin& response, bool isReconnect);
    static bool isPrivacyValidRegion(int eu, std::string_view countryCode, std::string_view regionCode);
    void ShowUpdateVersion();  // the game can't be played on until it is updated
    Flow<bool> LoadIslandAndSlot(bool isFromLogin);

    // The modes of the game
    void SwitchToPlayer(bool showIsland = false, bool showShop = false);
    void SwitchToIsland(
        bool showShop = false);  // these two only from the player's own scene and the daily wheel
    void SwitchToSlot();
    void SwitchToAttack(std::shared_ptr<TargetInfo> targetInfo, std::function<void()> onFailed = {});
    void SwitchToRaid(std::function<void()> onFailed = {});
    void SwitchToVisit(std::shared_ptr<TargetInfo> targetInfo, Ref<UIPopupBase> fromPopup = {});
    void SwitchToDailyWheel();
    void SwitchToPet();
    void SwitchToVoyage();
    void SwitchToZezizo();
    void SwitchToSaveTheDog();
    void SwitchToWestRush();

    bool isQuickBuildUnlock() const;
    bool isQuickBuildAccess() const;  // and the player hasn't switched it off

    // The background
    void updateHideTime(std::int64_t hideTime) { _hideTime = hideTime; }
    std::string gameOnResumeEvent;  // fired once, with the next return

    void ReleaseAll();  // every manager, in the order of release_order.h, and last this one

    std::shared_ptr<TargetInfo> RaidTarget;  // of the next raid
    bool isNewUser = false;
    Ref<SlotManager> slotManager;
    Ref<PlayerIslandManager> playerIslandManager;
    const Ref<PlayerIslandLoader>& playerIslandLoader() const { return _playerIslandLoader; }

    void created() override;

private:
    void OnLoginSucceeded(const S2CLogin& response);
    void OnLoginFailed(const S2CLogin& response);
    void logUserState();
    void OnSceneLoaded(std::string_view scene);

    // game_background.cpp
    void initLocalNotification();
    void OnPause();
    void OnResume();
    void scheduleLocalNotification();

    Ref<PlayerIslandLoader> _playerIslandLoader;
    std::int64_t _hideTime = 0;  // when the app last lost the player's attention
};
