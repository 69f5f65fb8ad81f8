#pragma once

struct S2CLogin;

// What a successful login sets up, in this order. Whoever takes a share of the reply registers it in its own
// source file, so that the core knows no list of managers:
//   static const AtLogin wheel{LoginStep::DailyWheel, [](const S2CLogin&) { DailyWheelManager::Instance().init(); }};
enum class LoginStep {
    // The first login of a run
    Config,
    Profile,
    Badges,
    Store,
    DailyWheel,
    Boxes,
    AbTests,
    // Every login, a reconnection too
    IslandMessages,
    Activities,
    Bets,  // of which an open event offers more
    // The first login again, once all of the above stands
    IslandTables,
    RaidTarget,
    FinishedGuides,
    Purchases,
    PetLevels,
    UserInfo,
    CachedInvite,
    Merge,              // after "MasterChanged"
    IslandPreDownload,  // after "OnLoginSuccess"
    Count
};

struct AtLogin {
    using Take = void (*)(const S2CLogin& reply);
    using TakeEach = void (*)(const S2CLogin& reply, bool isReconnect);
    AtLogin(LoginStep step, Take take);
    AtLogin(LoginStep step, TakeEach take);

    static void run(LoginStep first, LoginStep last, const S2CLogin& reply, bool isReconnect);
};
